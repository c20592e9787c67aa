#pragma once

#include <string>
#include <vector>

#include "quest/events/LevelEvent.h"

namespace Engine {
class Json;
}

// A piece of music, by its key.
struct AudioName {
    std::string Value;

    void Fields(Engine::FieldVisitor& v) { v("Value", Value); }
};

// What happens at one point of the road, one event after the other. While an acting event goes on, the next ones wait
// until the point is triggered again.
class LevelEventPoint {
public:
    int RoadPointIndex = 0;
    std::string Name;
    bool isMultipleTrigger = false;  // never counts as triggered
    std::vector<Engine::Box<LevelEvent>> events;

    void Fields(Engine::FieldVisitor& v);
    void OnRestored();

    bool IsTriggered() const { return !isMultipleTrigger && _currentIndex == events.size(); }
    IQuestActingEvent* GetNextActingEvent() const;
    // The level begins here; it ends here, or goes on in another one.
    bool IsQuestBeginPoint() const;
    bool IsQuestEndPoint() const;
    template <class T>
    int Count() const {
        int count = 0;
        for (const auto& event : events) count += dynamic_cast<const T*>(event.Get()) != nullptr;
        return count;
    }

    // Both outlive the routine.
    Tavrin::Tessel::Routine OnTrigger(GamePlay::LevelManagerView& level,
                                      Tavrin::Omber::Quest::QuestEventTriggeredInfo& info);
    void OnActingEventEnd(GamePlay::LevelManagerView& level);

    // One point as a document of its own. What it can't tell is left out.
    struct Serializer {
        static Engine::Json Write(const LevelEventPoint& point);
        static LevelEventPoint Read(const Engine::Json& document);
    };

private:
    std::size_t _currentIndex = 0;
    bool _isBlocking = false;
};

// All that happens along the road of a level, as it is stored, and how far it has come.
class LevelEventModel final : public IQuestEventModel {
public:
    AudioName mainAudio, battleAudio;
    std::vector<LevelEventPoint> eventPoints;

    void Fields(Engine::FieldVisitor& v);
    // That its events act in. Before the first does; it outlives them.
    void SetLevel(GamePlay::LevelManagerView& level) { _level = &level; }

    // Throws when the level has none.
    const std::string& MainAudio() const;
    // All battles share one.
    std::string BattleAudio() const { return "music_common_battle"; }

    Tavrin::Tessel::Routine TriggerQuestEventPoint(int roadId,
                                                   Tavrin::Omber::Quest::QuestEventTriggeredInfo& info) override;
    IQuestActingEvent* GetNextActingEvent() override;
    int GetBattleCount() const override;
    int GetBeginIndex() const override;
    bool HasCutscene() const override;
    bool IsLastSubQuest() const override;
    // Whether a level that follows may have battles. One that isn't known yet may.
    bool IsFightAhead() const;
    // The road points with battles.
    std::vector<int> GetBattlesIndices() const;

    void PrepareAllEventRefAssets(const LevelAssets& assets);
    void ReleaseAllEventRefAssets() override;

private:
    GamePlay::LevelManagerView* _level = nullptr;
};
