#include "app/QuestWords.h"

#include <algorithm>
#include <functional>

#include "app/RoadFight.h"
#include "app/Script.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/stage/BattleData.h"
#include "data/player/LocalStorage.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Input.h"
#include "quest/level/LevelManagerView.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/phases/WalkingManagerView.h"

namespace Tavrin::Omber {

using GamePlay::LevelManagerView;
using Tessel::NextFrame;

namespace {

constexpr float kPatience = 60;  // seconds in which a level comes to its next event
constexpr float kSecondsToDrag = 0.3f;

LevelManagerView* FindLevel(const Script& script) {
    return script.App().Part<Engine::Scenes>().Find<LevelManagerView>();
}

template <class Phase>
Phase* IsIn(const Script& script) {
    LevelManagerView* const level = FindLevel(script);
    return level && !level->IsLeaving() ? dynamic_cast<Phase*>(level->CurrentPhase()) : nullptr;
}

bool IsWalking(const Script& script) {
    const auto* const walk = IsIn<GamePlay::WalkingManagerView>(script);
    return walk && walk->isInWalkingPhase;
}
bool IsTalking(const Script& script) { return IsIn<GamePlay::CutsceneManagerView>(script); }
bool IsFighting(const Script& script) { return IsIn<GamePlay::BattleManagerView>(script); }

// Until the level is walked, or whatever else the caller waits for.
Routine WaitUntil(std::function<bool()> holds) {
    for (float waited = 0; !holds(); waited += Tessel::Coroutine::Delta()) {
        if (waited > kPatience) throw Engine::Exception("the quest doesn't get there");
        co_yield NextFrame;
    }
}

// A finger that drags over the road, to either side, for as long as the team has nothing else to do. Where it moves
// nobody, it is put down anew.
Routine Walk(Script& script, float way, float seconds) {
    co_yield WaitUntil([&script] { return IsWalking(script); });
    Engine::Input& input = script.App().Part<Engine::Input>();
    const Engine::Vector2 screen = script.App().Part<Engine::Screen>().Size();
    const Engine::Vector2 from = screen * 0.45f;
    Engine::Vector2 to = from;
    float dragged = 0;
    for (float time = 0; time < seconds && IsWalking(script); time += Tessel::Coroutine::Delta()) {
        if (dragged == 0) input.PointerDown(from);
        co_yield NextFrame;
        dragged += Tessel::Coroutine::Delta();
        to.x = from.x + way * screen.x * std::min(dragged / kSecondsToDrag, 1.0f);
        input.PointerMove(to);
        if (dragged < 2 * kSecondsToDrag || !IsWalking(script) || FindLevel(script)->WalkingPresenter().IsMoving()) {
            continue;
        }
        input.PointerUp(to);
        dragged = 0;
    }
    input.PointerUp(to);
    co_yield NextFrame;
}

Routine WalkOn(Script& script) {
    co_yield Walk(script, 0.2f, kPatience);
    if (IsWalking(script)) throw Engine::Exception("nobody gets anywhere");
}

// Taps from line to line.
Routine Listen(Script& script) {
    co_yield WaitUntil([&script] { return IsTalking(script); });
    Engine::Input& input = script.App().Part<Engine::Input>();
    const Engine::Vector2 middle = script.App().Part<Engine::Screen>().Size() * 0.5f;
    while (IsTalking(script)) {
        input.PointerDown(middle);
        co_yield NextFrame;
        input.PointerUp(middle);
        co_yield Tessel::Coroutine::Sleep(0.4f);
    }
}

// Whatever comes, from level to level. A lost fight ends it as well.
Routine Play(Script& script, bool toNextFight) {
    const auto isBusy = [&script] { return IsWalking(script) || IsTalking(script) || IsFighting(script); };
    co_yield WaitUntil(isBusy);
    const auto run = FindLevel(script)->PlayerBattleData();
    while (!run->BattleEnd && !(toNextFight && IsFighting(script))) {
        if (IsWalking(script)) {
            co_yield WalkOn(script);
        } else if (IsTalking(script)) {
            co_yield Listen(script);
        } else if (IsFighting(script)) {
            co_yield FightByTouch(script);
            if (IsFighting(script)) co_return;
        }
        co_yield WaitUntil([&] { return run->BattleEnd || isBusy(); });
    }
}

Routine EndQuest(Script& script, LeaveQuestResult result) {
    co_yield WaitUntil([&script] { return IsWalking(script); });
    FindLevel(script)->LevelEnd(result);
}

}  // namespace

void AddQuestWords(Script& script) {
    // As if the player had chosen it the last time.
    script.Add("chapter NAME", [&script](ScriptLine line) -> Routine {
        Engine::App& app = script.App();
        LocalStorage(app.Part<Engine::Preferences>(), app.Clock())
            .SaveSelectedChapter(ChapterCategory::Main, line.Text(0));
        co_return;
    });
    script.Add("walk on", [&script](ScriptLine) { return WalkOn(script); });
    script.Add("walk back SECONDS", [&script](ScriptLine line) { return Walk(script, -0.2f, line.Number(0)); });
    script.Add("listen", [&script](ScriptLine) { return Listen(script); });
    script.Add("go to fight", [&script](ScriptLine) { return Play(script, true); });
    script.Add("go to end", [&script](ScriptLine) { return Play(script, false); });
    script.Add("win quest", [&script](ScriptLine) { return EndQuest(script, LeaveQuestResult::QuestSuccess); });
    script.Add("lose quest", [&script](ScriptLine) { return EndQuest(script, LeaveQuestResult::QuestFail); });
}

}  // namespace Tavrin::Omber
