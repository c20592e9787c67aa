#include "quest/events/LevelEventModel.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "quest/events/ActingEvents.h"
#include "quest/events/PlainEvents.h"
#include "quest/level/LevelInfo.h"

using namespace Engine;
using Tavrin::Omber::Quest::QuestEventTriggeredInfo;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

// No other class is ever made from data.
const KindTable& KindsOf(const LevelEvent*) {
#define EVENT(T) KindOf<LevelEvent, T>(#T)
    static constexpr KindRow rows[] = {
        EVENT(BattleEventPoint),      EVENT(EditSceneBattleEvent),  EVENT(CharacterRecoverEventPoint),
        EVENT(CharacterReplaceEvent), EVENT(CutsceneEventPoint),    EVENT(LevelBeginEventPoint),
        EVENT(LevelEndEventPoint),    EVENT(SceneSwitchEventPoint), EVENT(TransportEvent)};
#undef EVENT
    static constexpr KindTable table{"LevelEvent", "", rows};
    return table;
}

// ---- A point -------------------------------------------------------------------------------------------------------

void LevelEventPoint::Fields(FieldVisitor& v) {
    v("RoadPointIndex", RoadPointIndex);
    v("Name", Name);
    v("isMultipleTrigger", isMultipleTrigger);
    v("events", events);
}

void LevelEventPoint::OnRestored() {
    if (!std::ranges::all_of(events, [](const auto& event) { return static_cast<bool>(event); })) {
        throw Exception("the event point \"" + Name + "\" has an empty event");
    }
}

IQuestActingEvent* LevelEventPoint::GetNextActingEvent() const {
    for (std::size_t i = _currentIndex + (_isBlocking ? 1 : 0); i < events.size(); ++i) {
        if (IQuestActingEvent* acting = events[i]->Acting()) return acting;
    }
    return nullptr;
}

bool LevelEventPoint::IsQuestBeginPoint() const { return Count<LevelBeginEventPoint>() > 0; }

bool LevelEventPoint::IsQuestEndPoint() const {
    return Count<LevelEndEventPoint>() > 0 || Count<SceneSwitchEventPoint>() > 0;
}

Routine LevelEventPoint::OnTrigger(GamePlay::LevelManagerView& level, QuestEventTriggeredInfo& info) {
    if (IsTriggered() || _isBlocking) co_return;
    bool isQuestEnd = false, isTransport = false;
    while (_currentIndex < events.size() && !_isBlocking && !isTransport) {
        LevelEvent& event = *events[_currentIndex];
        while (!event.IsEventReady()) co_yield NextFrame;
        event.Trigger(level);
        _isBlocking = event.Acting() != nullptr;
        isQuestEnd = dynamic_cast<LevelEndEventPoint*>(&event) || dynamic_cast<SceneSwitchEventPoint*>(&event);
        isTransport = dynamic_cast<TransportEvent*>(&event) != nullptr;
        if (!_isBlocking) ++_currentIndex;
    }
    info.triggeredActingEvent = _isBlocking ? events[_currentIndex]->Acting() : nullptr;
    info.isTransportTriggered = isTransport;
    info.isQuestEnd = isQuestEnd;
    info.OnTriggeredActingEventEnd = [this, &level] { OnActingEventEnd(level); };
}

void LevelEventPoint::OnActingEventEnd(GamePlay::LevelManagerView& level) {
    if (!_isBlocking) return;
    _isBlocking = false;
    events[_currentIndex++]->Acting()->OnActingEventEnd(level);
}

// ---- A point's document --------------------------------------------------------------------------------------------

namespace {

struct DocumentKind {
    std::string_view type;
    bool hasName;
};
constexpr DocumentKind kDocumentKinds[] = {{"BattleEventPoint", false},   {"CharacterRecoverEventPoint", false},
                                           {"CutsceneEventPoint", false}, {"LevelBeginEventPoint", true},
                                           {"LevelEndEventPoint", true},  {"SceneSwitchEventPoint", true},
                                           {"TransportEvent", false}};

const DocumentKind* KindOfDocument(const std::string& type) {
    const auto* const kind = std::ranges::find(kDocumentKinds, type, &DocumentKind::type);
    return kind == std::end(kDocumentKinds) ? nullptr : kind;
}

}  // namespace

Json LevelEventPoint::Serializer::Write(const LevelEventPoint& point) {
    Json::List events;
    for (const Box<LevelEvent>& event : point.events) {
        const Json stored = ToJson(event);
        const bool isBattle = dynamic_cast<const BattleEventPoint*>(event.Get());
        const std::string type = isBattle ? "BattleEventPoint" : stored["$type"].Text();
        Json& written = events.emplace_back(Json::Object());
        const DocumentKind* const kind = KindOfDocument(type);
        if (!kind) continue;
        Json values = Json::Object();
        for (const auto& [name, value] : stored.Members()) {
            if (name != "$type" && (name != "Name" || kind->hasName)) values.Add(name, value);
        }
        written.Add("$type", type);
        written.Add("$values", std::move(values));
    }
    return Json::Object{{"RoadPointIndex", point.RoadPointIndex},
                        {"Name", point.Name.empty() ? Json() : Json(point.Name)},
                        {"isMultipleTrigger", point.isMultipleTrigger},
                        {"events", std::move(events)}};
}

LevelEventPoint LevelEventPoint::Serializer::Read(const Json& document) {
    Json::List events;
    for (const Json& event : document["events"].Items()) {
        if (!event.IsObject()) throw Exception("an event of a point is no object but " + event.ToText());
        const Json& type = event["$type"];
        if (!event.Has("$values") || !KindOfDocument(type.Text())) continue;
        Json& stored = events.emplace_back(Json::Object{{"$type", type}});
        for (const auto& [name, value] : event["$values"].Members()) {
            if (name != "$type") stored.Add(name, value);
        }
    }
    Json point = Json::Object{{"events", std::move(events)}};
    for (const auto& [name, value] : document.Members()) {
        if (name != "events") point.Add(name, value);
    }
    return FromJson<LevelEventPoint>(point);
}

// ---- All points ----------------------------------------------------------------------------------------------------

void LevelEventModel::Fields(FieldVisitor& v) {
    v("mainAudio", mainAudio);
    v("battleAudio", battleAudio);
    v("eventPoints", eventPoints);
}

const std::string& LevelEventModel::MainAudio() const {
    if (mainAudio.Value.empty()) throw Exception("Quest mainAudio not set.");
    return mainAudio.Value;
}

Routine LevelEventModel::TriggerQuestEventPoint(int roadId, QuestEventTriggeredInfo& info) {
    const auto point = std::ranges::find(eventPoints, roadId, &LevelEventPoint::RoadPointIndex);
    if (point == eventPoints.end()) co_return;
    co_yield point->OnTrigger(*_level, info);
    info.nextActingEvent = GetNextActingEvent();
    info.isNextAtSamePoint = info.nextActingEvent && info.nextActingEvent == point->GetNextActingEvent();
}

IQuestActingEvent* LevelEventModel::GetNextActingEvent() {
    for (const LevelEventPoint& point : eventPoints) {
        if (point.IsTriggered()) continue;
        if (IQuestActingEvent* acting = point.GetNextActingEvent()) return acting;
    }
    return nullptr;
}

int LevelEventModel::GetBattleCount() const {
    int count = 0;
    for (const LevelEventPoint& point : eventPoints) count += point.Count<BattleEventPoint>();
    return count;
}

int LevelEventModel::GetBeginIndex() const {
    const auto begin = std::ranges::find_if(eventPoints, &LevelEventPoint::IsQuestBeginPoint);
    return begin == eventPoints.end() ? -1 : begin->RoadPointIndex;
}

bool LevelEventModel::HasCutscene() const {
    return std::ranges::any_of(eventPoints,
                               [](const auto& point) { return point.template Count<CutsceneEventPoint>() > 0; });
}

bool LevelEventModel::IsLastSubQuest() const {
    return std::ranges::any_of(eventPoints,
                               [](const auto& point) { return point.template Count<LevelEndEventPoint>() > 0; });
}

bool LevelEventModel::IsFightAhead() const {
    for (const LevelEventPoint& point : eventPoints) {
        for (const auto& event : point.events) {
            const auto* const way = dynamic_cast<const SceneSwitchEventPoint*>(event.Get());
            if (!way) continue;
            const Tavrin::Omber::Quest::LevelInfo* const next = way->NextLevel();
            if (!next || !next->EventData || !next->EventData->IsLastSubQuest()) return true;
            if (next->EventData->GetBattleCount() > 0) return true;
        }
    }
    return false;
}

std::vector<int> LevelEventModel::GetBattlesIndices() const {
    std::vector<int> indices;
    for (const LevelEventPoint& point : eventPoints) {
        if (point.Count<BattleEventPoint>() > 0) indices.push_back(point.RoadPointIndex);
    }
    return indices;
}

void LevelEventModel::PrepareAllEventRefAssets(const LevelAssets& assets) {
    for (LevelEventPoint& point : eventPoints) {
        for (const auto& event : point.events) event->PrepareRefAssets(assets);
    }
}

void LevelEventModel::ReleaseAllEventRefAssets() {
    for (LevelEventPoint& point : eventPoints) {
        for (const auto& event : point.events) event->ReleaseRefAssets();
    }
}
