#include "app/QuestWords.h"

#include "app/Script.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/scene/Scenes.h"
#include "quest/level/LevelManagerView.h"
#include "quest/phases/WalkingManagerView.h"

namespace Tavrin::Omber {

using GamePlay::LevelManagerView;
using Tessel::NextFrame;

namespace {

constexpr float kPatience = 60;  // seconds in which a level comes to its next event

LevelManagerView* FindLevel(const Script& script) {
    return script.App().Part<Engine::Scenes>().Find<LevelManagerView>();
}

bool IsWalking(LevelManagerView* level) {
    return level && !level->IsLeaving() && dynamic_cast<GamePlay::WalkingManagerView*>(level->CurrentPhase());
}

// Ends where something else than the walk begins.
Routine WalkOn(Script& script) {
    float waited = 0;
    const auto wait = [&waited] {
        if ((waited += Tessel::Coroutine::Delta()) > kPatience) throw Engine::Exception("nobody gets anywhere");
    };
    for (; !IsWalking(FindLevel(script)); wait()) co_yield NextFrame;
    for (; IsWalking(FindLevel(script)); wait()) {
        FindLevel(script)->WalkingPresenter().StartWalkingForward();
        co_yield NextFrame;
    }
}

Routine EndQuest(Script& script, LeaveQuestResult result) {
    while (!IsWalking(FindLevel(script))) co_yield NextFrame;
    FindLevel(script)->LevelEnd(result);
}

}  // namespace

void AddQuestWords(Script& script) {
    script.Add("walk on", [&script](ScriptLine) { return WalkOn(script); });
    script.Add("win quest", [&script](ScriptLine) { return EndQuest(script, LeaveQuestResult::QuestSuccess); });
    script.Add("lose quest", [&script](ScriptLine) { return EndQuest(script, LeaveQuestResult::QuestFail); });
}

}  // namespace Tavrin::Omber
