#include "battle/view/information/BattleIndicator.h"

#include <algorithm>

#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleManager.h"
#include "battle/model/core/SkillSet.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/information/SkillTranslation.h"
#include "battle/view/stage/BattleScenery.h"
#include "battle/view/stage/IBattle.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::StoneType;

namespace {

constexpr float kMaskAlpha = 0.5f;
constexpr Vector3 kTowardsCamera{0, 0, -0.1f};

// Texts are by model, "h0001", whatever rank and clothes the battler has; a rank may have its own.
std::string DescriptionKey(const std::string& assetId, const std::string& skillId) {
    constexpr std::size_t kModelLength = 5;
    std::string key = "Skill Info/" + skillId;
    if (Localization::Current().Translate(key) || assetId.size() <= kModelLength) return key;
    return "Skill Info/" + assetId.substr(0, kModelLength) + skillId.substr(assetId.size());
}

Vector3 TopOf(const Box3& box) { return box.centre + Vector3{0, box.extents.y, 0} + kTowardsCamera; }
Vector3 FootOf(const Box3& box) { return box.centre - Vector3{0, box.extents.y, 0} + kTowardsCamera; }

// Where a point of the scene is for the camera of the marks.
Vector3 OnScreen(const Vector3& point) {
    const CameraRuler* const ruler = BattleScenery::Current().Ruler.Get();
    return ruler ? ruler->GameviewToUIPoint(point) : point;
}

}  // namespace

void BattleIndicator::Fields(FieldVisitor& v) {
    v("enemyAssigned", _enemyAssigned.source);
    v("friendAssigned", _friendAssigned.source);
    v("arrowTop", _arrowTop.source);
    v("arrowRandom", _arrowRandom.source);
    v("ringSingle", _ringSingle.source);
    v("ringGroup", _ringGroup.source);
}

// ---- Marks ---------------------------------------------------------------------------------------------------------

void BattleIndicator::Marker::Show(const Vector3& position) {
    if (!object) object = Instantiate(source);
    if (!object) return;
    object->SetActive(true);
    object->Transform().SetPosition(position);
}

void BattleIndicator::Marker::Hide() const {
    if (object) object->SetActive(false);
}

void BattleIndicator::OnLateUpdate() {
    MarkAssigned(_enemyAssigned, AssignedEnemyRef);
    MarkAssigned(_friendAssigned, AssignedFriendRef);
    MarkTargets();
    GrowDark();
}

void BattleIndicator::MarkAssigned(Marker& marker, const View& target) {
    const bool isSeen = _isAssignedShown && target && !target->IsEmpty() && target->IsVisible() && !target->IsDead();
    isSeen ? marker.Show(OnScreen(TopOf(target->GetBounds()))) : marker.Hide();
}

void BattleIndicator::MarkTargets() {
    std::erase(_focusedTargets, nullptr);
    const bool isOne = _focusedTargets.size() == 1;
    Marker *arrow = nullptr, *ring = nullptr;
    if (!_focusedTargets.empty()) {
        arrow = _isRandom ? &_arrowRandom : isOne ? &_arrowTop : nullptr;
        ring = isOne && !_isAll ? &_ringSingle : &_ringGroup;
    }
    for (const Marker* marker : {&_arrowTop, &_arrowRandom, &_ringSingle, &_ringGroup}) {
        if (marker != arrow && marker != ring) marker->Hide();
    }
    if (!ring) return;
    const Box3 all = GetBounds(_focusedTargets);
    if (arrow) arrow->Show(OnScreen(TopOf(all)));
    const Engine::Transform* const ground = ring == &_ringSingle ? _focusedTargets.front()->GroundMark() : nullptr;
    ring->Show(ground ? ground->Position() : FootOf(all));
}

// ---- Previews ------------------------------------------------------------------------------------------------------

IBattleCharacterView* BattleIndicator::CasterOf(StoneType stoneType) const {
    const auto caster = std::ranges::find_if(
        _friendCasters, [&](const View& view) { return view && !view->IsEmpty() && view->Type() == stoneType; });
    return caster == _friendCasters.end() ? nullptr : caster->Get();
}

ITargetable* BattleIndicator::GetCaster(StoneType stoneType) { return CasterOf(stoneType); }

BattleIndicator::SkillInfoContent BattleIndicator::ShowSkillInformation(StoneType stoneType, int stoneNumber) {
    IBattleCharacterView* const caster = CasterOf(stoneType);
    IBattle* const battle = IBattle::Current();
    CleanfocusAllCharacter();
    if (!caster || !battle) return {};
    _focusedCaster = caster;
    caster->FocusTo(SceneCameraRenderPath::HL_LAYER());
    SetBackgroundMask(kMaskAlpha);
    BattleModel::BattleCharacter& model = *caster->getModel();
    if (model.IsDead()) {
        return {.DescriptionKey = "Skill Info/revive_info",
                .PreProcess = [count = std::to_string(model.RemainReviveCount())](std::string text) {
                    static constexpr std::string_view place = "($reviveCount)";
                    for (std::size_t at; (at = text.find(place)) != std::string::npos;) {
                        text.replace(at, place.size(), count);
                    }
                    return text;
                }};
    }
    const std::string skillSet = BattleModel::SkillSet::GetDefaultSkillsetId(stoneNumber / 2 + 1);
    const auto preview = battle->Model().RetrieveSkillInformationForView(model, skillSet);
    return preview ? Describe(model, *preview) : SkillInfoContent();
}

BattleIndicator::SkillInfoContent BattleIndicator::ShowSkillInformation(int assistantIndex) {
    IBattle* const battle = IBattle::Current();
    CleanfocusAllCharacter();
    const auto slot = static_cast<std::size_t>(assistantIndex);
    if (!battle || slot >= _assistants.size() || !_assistants[slot]) return {};
    SetBackgroundMask(kMaskAlpha);
    BattleModel::BattleCharacter& model = *_assistants[slot]->getModel();
    const auto preview = battle->Model().RetrieveAssitantSkillInformationForView(model);
    if (preview) return Describe(model, *preview);
    // Who has nothing to lend has a sentence about that.
    return {.DescriptionKey = DescriptionKey(model.AssetId(), model.AssetId() + "_A1")};
}

BattleIndicator::SkillInfoContent BattleIndicator::Describe(
    const BattleModel::BattleCharacter& caster, const BattleModel::CastSkillInformationForPreview& preview) {
    Refs targets;
    for (const BattleModel::BattlerPtr& target : preview.SkillTargets) {
        if (auto* const view = target ? IBattle::Current()->ViewFromModel(*target) : nullptr) targets.push_back(view);
    }
    _isRandom = preview.IsRandom;
    _isAll = preview.IsAll;
    Focus(std::move(targets));
    return {.skillIcon = preview.icon,
            .DescriptionKey = DescriptionKey(caster.AssetId(), preview.IdForTranslation),
            .PreProcess = [power = preview.skillPower](const std::string& text) {
                return SkillTranslation::Replace(text, power, true);
            }};
}

void BattleIndicator::Focus(Refs targets) {
    _focusedTargets = std::move(targets);
    for (const View& target : _focusedTargets) target->FocusTo(SceneCameraRenderPath::HL_LAYER());
}

void BattleIndicator::CleanfocusAllCharacter() {
    for (const View& target : std::exchange(_focusedTargets, {})) {
        if (target) target->UnfocusFrom(SceneCameraRenderPath::HL_LAYER());
    }
    if (const View caster = std::exchange(_focusedCaster, nullptr)) {
        caster->UnfocusFrom(SceneCameraRenderPath::HL_LAYER());
    }
}

void BattleIndicator::SetBackgroundMask(float alpha) {
    SceneCameraRenderPath* const path = BattleScenery::Current().RenderPath.Get();
    if (!path || (_maskId < 0 && alpha <= 0)) return;
    if (_maskId < 0) {
        _maskId = path->SkillMask().RequestControl();
        _shownMaskAlpha = 0;
    }
    _maskedPath = path;
    _maskAlpha = alpha;
    if (alpha <= 0) path->SkillMask().ReleaseControl(std::exchange(_maskId, -1));
}

// Not at once: with each short touch the whole scene would blink.
void BattleIndicator::GrowDark() {
    constexpr float kSeconds = 0.25f;
    if (_maskId < 0 || !_maskedPath || _shownMaskAlpha == _maskAlpha) return;
    _shownMaskAlpha = std::min(_shownMaskAlpha + kMaskAlpha * Clock().Delta() / kSeconds, _maskAlpha);
    Color color = _maskedPath->MaskColor();
    color.a = _shownMaskAlpha;
    _maskedPath->SkillMask().SetControl(_maskId, color);
}

}  // namespace GamePlay
