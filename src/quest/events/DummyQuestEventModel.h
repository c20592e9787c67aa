#pragma once

#include "quest/events/IQuestEventModel.h"

// A road on which nothing happens.
class DummyQuestEventModel : public IQuestEventModel {
public:
    Tavrin::Tessel::Routine TriggerQuestEventPoint(int, Tavrin::Omber::Quest::QuestEventTriggeredInfo&) override {
        co_return;
    }
    IQuestActingEvent* GetNextActingEvent() override { return nullptr; }
    int GetBattleCount() const override { return 0; }
    int GetBeginIndex() const override { return 0; }
    bool HasCutscene() const override { return false; }
    bool IsLastSubQuest() const override { return false; }
    void ReleaseAllEventRefAssets() override {}
};
