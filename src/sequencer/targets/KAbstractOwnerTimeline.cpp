#include "sequencer/targets/KAbstractOwnerTimeline.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/players/SkillTiming.h"
#include "sequencer/stage/Bodies.h"
#include "sequencer/targets/ShortForms.h"

namespace Kyrra {

void OwnerTimelineFields(FieldVisitor& v, VirtualTargetType& targetType, SlotList& targetList) {
    Key slots("targetList", 2);
    slots.converter = &SlotsInJson();
    v({"targetType", 1}, targetType);
    v(slots, targetList);
}

KAbstractOwnerTimeline::KAbstractOwnerTimeline(const KAbstractOwnerTimeline& other)
    : KTimeline(other), _targetType(other._targetType) {
    for (const auto& slot : other._targetList) _targetList.push_back(slot->Clone());
    AdoptSlots();
}

KAbstractOwnerTimeline::~KAbstractOwnerTimeline() {
    // What was aimed at a slot may outlive its timeline.
    for (const auto& slot : _targetList) {
        if (slot && slot->Parent() == this) slot->SetParent(nullptr);
    }
}

Box<KTimeline> KAbstractOwnerTimeline::Create() {
    Box<KTimeline> timeline;
    auto& owned = timeline.Emplace<KAbstractOwnerTimeline>();
    owned.AddTarget();
    owned.AddTarget();
    return timeline;
}

void KAbstractOwnerTimeline::AdoptSlots() {
    for (const auto& slot : _targetList) slot->SetParent(this);
}

// ---- Slots ---------------------------------------------------------------------------------------------------------

VirtualTarget* KAbstractOwnerTimeline::Slot(int index) const {
    if (index >= 0 && index < static_cast<int>(_targetList.size()))
        return _targetList[static_cast<std::size_t>(index)].get();
    Log::Error(Format("Timeline {0} has no slot {1}", DisplayName(), index));
    return nullptr;
}

VirtualTarget& KAbstractOwnerTimeline::AddTarget(std::shared_ptr<VirtualTarget> target) {
    if (!target) target = std::make_shared<VirtualTarget>();
    target->SetParent(this);
    return *_targetList.emplace_back(std::move(target));
}

void KAbstractOwnerTimeline::DeleteTarget(int index) {
    if (index < TARGET || index >= static_cast<int>(_targetList.size())) return;
    _targetList[static_cast<std::size_t>(index)]->SetParent(nullptr);
    _targetList.erase(_targetList.begin() + index);
    for (const Box<KTrack>& track : GetTracks()) {
        for (const Box<KEvent>& event : track->GetEvents()) event->OnTargetDeleted(index);
    }
}

void KAbstractOwnerTimeline::SetTargetType(VirtualTargetType type) {
    if (std::exchange(_targetType, type) != type && type == VirtualTargetType::Single) ClearShadow();
}

VirtualMultiTarget& KAbstractOwnerTimeline::MultiTarget() const {
    auto* target = _targetList.size() > TARGET ? dynamic_cast<VirtualMultiTarget*>(_targetList[TARGET].get()) : nullptr;
    if (!target) throw Exception(Format("the first target of timeline {0} stands for one alone", DisplayName()));
    return *target;
}

Transform* KAbstractOwnerTimeline::GetBody(int index) const {
    VirtualTarget* slot = Slot(index);
    return slot ? slot->Body() : nullptr;
}
Vector3 KAbstractOwnerTimeline::GetOriginalPosition(int index) const {
    VirtualTarget* slot = Slot(index);
    return slot ? slot->OriginalPosition() : Vector3();
}
Vector3 KAbstractOwnerTimeline::GetRealtimePosition(int index) const {
    VirtualTarget* slot = Slot(index);
    return slot ? slot->RealTimePosition() : Vector3();
}

::ISkillPerformer* KAbstractOwnerTimeline::SkillPerformer() const {
    Ref<::ISkillPerformer>& performer = _own->skillPerformer;
    if (!performer && Sequence()) performer = Sequence()->GetInParents<::ISkillPerformer>();
    return performer.Get();
}
Transform* KAbstractOwnerTimeline::SkillPerformerBody() const {
    const ::ISkillPerformer* performer = SkillPerformer();
    return performer ? &performer->Body() : nullptr;
}

bool KAbstractOwnerTimeline::IsSkill() const { return Sequence() && Sequence()->Get<GamePlay::BattleSkillView>(); }
bool KAbstractOwnerTimeline::IsCasterTrack() const {
    return _targetList.size() > OWNER && _targetList[OWNER]->Type() == AbstractOwnerType::SkillPerformer;
}

std::string KAbstractOwnerTimeline::DisplayName() const {
    if (_targetList.size() <= OWNER) return "(Missing)";
    VirtualTarget& owner = *_targetList[OWNER];
    switch (owner.Type()) {
        case AbstractOwnerType::SkillPerformer: return "Caster";
        case AbstractOwnerType::SkillTarget: return "Target";
        case AbstractOwnerType::GeneratedObject: return owner.PrefabName();
        case AbstractOwnerType::CutsceneActor: return owner.TagName();
        case AbstractOwnerType::CameraViewport: return "Viewport";
        case AbstractOwnerType::ScreenOrdination:
        case AbstractOwnerType::WorldOrdination:
        case AbstractOwnerType::GroupArea:
        case AbstractOwnerType::SlotOnDistance: return "Bad Owner Choice";
    }
    return "(Missing)";
}

// ---- Playing -------------------------------------------------------------------------------------------------------

void KAbstractOwnerTimeline::Init() {
    AdoptSlots();
    for (const auto& slot : _targetList) {
        if (IsMultiTarget() && slot->Type() == AbstractOwnerType::SkillTarget) continue;
        slot->Initialize();
        if (!slot->Body()) return;
    }
    RefreshShadow();
    KTimeline::Init();
}

void KAbstractOwnerTimeline::Stop() {
    KTimeline::Stop();
    OnClear();
}

void KAbstractOwnerTimeline::OnClear() {
    KTimeline::OnClear();
    for (const auto& slot : _targetList) slot->ClearGeneratedObject();
    ClearShadow();
}

void KAbstractOwnerTimeline::OnClone() {
    AdoptSlots();
    for (const auto& slot : _targetList) slot->Clear();
    ClearShadow();
    KTimeline::OnClone();
}

void KAbstractOwnerTimeline::OnAfterDeserialize() {
    KTimeline::OnAfterDeserialize();
    ClearShadow();
    AdoptSlots();
    for (const auto& slot : _targetList) slot->OnChange();
}

// ---- Shadows -------------------------------------------------------------------------------------------------------

bool KAbstractOwnerTimeline::NeedShadow() const { return IsMultiTarget() && IsSkill() && SkillPerformer(); }

void KAbstractOwnerTimeline::ClearShadow() { ShadowList().clear(); }

void KAbstractOwnerTimeline::RefreshShadow() {
    ClearShadow();
    if (TryInitShadow()) UpdateLength(-2);
}

std::unique_ptr<KAbstractOwnerTimeline> KAbstractOwnerTimeline::SelfDuplicate() const {
    auto copy = std::make_unique<KAbstractOwnerTimeline>(*this);
    copy->SetParent(Sequence());
    copy->_targetType = VirtualTargetType::Single;
    copy->OnClone();
    copy->UpdateChildIds(true);
    return copy;
}

bool KAbstractOwnerTimeline::TryInitShadow() {
    if (!NeedShadow()) return false;
    for (std::size_t k = TARGET; k < _targetList.size(); ++k) {
        auto* multi = dynamic_cast<VirtualMultiTarget*>(_targetList[k].get());
        if (!multi || multi->Type() != AbstractOwnerType::SkillTarget) continue;
        const auto list = static_cast<std::size_t>(multi->IdentifierIndex());
        const KSequence::Targets& targets = Sequence()->TargetViews();
        const int count = list < targets.size() ? static_cast<int>(targets[list].size()) : 0;
        const int first = multi->IsChained() && !multi->IsChainFromCaster() ? 1 : 0;
        for (int i = first; i < count; ++i) {
            auto copy = SelfDuplicate();
            SlotList& slots = copy->_targetList;
            slots[k]->SetSkillTargetIndex(i);
            slots[k]->Initialize();
            if (slots[OWNER]->Type() == AbstractOwnerType::SkillTarget) slots[OWNER] = slots[TARGET];
            if (multi->IsChained()) {
                slots[PERFORMER]->SetType(i == 0 ? AbstractOwnerType::SkillPerformer : AbstractOwnerType::SkillTarget);
                if (i > 0) {
                    slots[PERFORMER]->SetIdentifierIndex(multi->IdentifierIndex());
                    slots[PERFORMER]->SetSkillTargetIndex(i - 1);
                }
            }
            for (const Box<KTrack>& track : copy->GetTracks()) {
                for (const Box<KEvent>& event : track->GetEvents()) event->Shift(multi->FrameInterval() * (i - first));
            }
            copy->UpdateLength(-2);
            ShadowList().push_back(std::move(copy));
        }
    }
    return !Shadows().empty();
}

// ---- Events that need targets --------------------------------------------------------------------------------------

std::int32_t& KNeedTargetEvent::TargetIndex() {
    if (TargetList.empty()) AddTargetIndex();
    return TargetList.front();
}
Transform* KNeedTargetEvent::TargetTransform() {
    return AbstractTimeline() ? AbstractTimeline()->GetBody(TargetIndex()) : nullptr;
}
Transform* KNeedTargetEvent::GetTargetTransform(std::size_t i) const {
    return i < TargetList.size() && AbstractTimeline() ? AbstractTimeline()->GetBody(TargetList[i]) : nullptr;
}

}  // namespace Kyrra
