#include "app/script/QuestWords.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <string>
#include <utility>

#include "app/script/FightWords.h"
#include "app/script/Script.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/stage/BattleData.h"
#include "data/player/LocalStorage.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Transform.h"
#include "engine/testing/Touch.h"
#include "engine/text/Format.h"
#include "engine/ui/Input.h"
#include "quest/level/LevelManagerView.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/phases/WalkingManagerView.h"

namespace Tavrin::Omber {

using GamePlay::LevelManagerView;
using Tessel::NextFrame;

namespace {

constexpr float kPatience = 60;  // seconds in which a level comes to its next event
constexpr float kSecondsToRead = 1.2f;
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
Routine WaitUntil(std::function<bool()> holds, const char* what) {
    for (float waited = 0; !holds(); waited += Tessel::Coroutine::Delta()) {
        if (waited > kPatience) throw Engine::Exception(Engine::Format("the quest never comes to {0}", what));
        co_yield NextFrame;
    }
}

// A finger that drags over the road, to either side, for as long as the team has nothing else to do. Where it moves
// nobody, as on a thing that has a remark to make, it is put down elsewhere.
Routine Walk(Script& script, float way, float seconds) {
    co_yield WaitUntil([&script] { return IsWalking(script); }, "a road to walk on");
    Engine::Input& input = script.App().Part<Engine::Input>();
    const Engine::Vector2 screen = script.App().Part<Engine::Screen>().Size();
    Engine::Vector2 from = screen * 0.45f;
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
        from.y = from.y > 0.2f * screen.y ? from.y - 0.1f * screen.y : 0.45f * screen.y;
    }
    input.PointerUp(to);
    co_yield NextFrame;
}

Routine WalkOn(Script& script) {
    co_yield Walk(script, 0.2f, kPatience);
    if (IsWalking(script)) throw Engine::Exception("nobody gets anywhere");
}

// Numbers the pictures of a quest in their order; without a name, there are none.
class Album {
public:
    Album(Script& script, std::string name) : _script(script), _name(std::move(name)) {}
    bool IsWanted() const { return !_name.empty(); }
    void Add(const char* what) {
        if (!IsWanted()) return;
        const std::string number = std::to_string(100 + ++_count).substr(1);
        _script.TakePicture(_name + "_" + number + "_" + what);
    }

private:
    Script& _script;
    std::string _name;
    int _count = 0;
};

// Taps from line to line.
Routine Listen(Script& script, Album* album = nullptr) {
    co_yield WaitUntil([&script] { return IsTalking(script); }, "a talk");
    Engine::Input& input = script.App().Part<Engine::Input>();
    const Engine::Vector2 middle = script.App().Part<Engine::Screen>().Size() * 0.5f;
    while (IsTalking(script)) {
        if (album && album->IsWanted()) {
            co_yield Tessel::Coroutine::Sleep(kSecondsToRead);
            if (!IsTalking(script)) break;
            album->Add("talk");
        }
        input.PointerDown(middle);
        co_yield NextFrame;
        input.PointerUp(middle);
        co_yield Tessel::Coroutine::Sleep(0.4f);
    }
}

// Whatever comes, from level to level. A lost fight ends it as well.
Routine Play(Script& script, bool toNextFight, std::string pictures = {}) {
    Album album(script, std::move(pictures));
    const auto isBusy = [&script] { return IsWalking(script) || IsTalking(script) || IsFighting(script); };
    co_yield WaitUntil(isBusy, "a road, a talk or a fight");
    const auto run = FindLevel(script)->PlayerBattleData();
    while (!run->BattleEnd && !(toNextFight && IsFighting(script))) {
        if (IsWalking(script)) {
            if (album.IsWanted()) co_yield Walk(script, 0.2f, 1);
            album.Add("road");
            if (IsWalking(script)) co_yield WalkOn(script);
        } else if (IsTalking(script)) {
            co_yield Listen(script, &album);
        } else if (IsFighting(script)) {
            if (album.IsWanted()) co_yield FightByTouch(script, 0);
            album.Add("fight");
            co_yield FightByTouch(script);
            album.Add("fought");
            if (IsFighting(script)) co_return;
        }
        co_yield WaitUntil([&] { return run->BattleEnd || isBusy(); }, "its next event");
    }
    if (album.IsWanted()) {
        std::printf("%s\n", run->BattleResult == LeaveQuestResult::QuestSuccess ? "won" : "lost");
    }
}

// Where somebody touches who can't read: half the time where a lesson leaves the screen uncovered or a button shines,
// and otherwise anywhere, but mostly on the stones.
Engine::Vector2 GuessPoint(const Script& script, Engine::Random& random) {
    const Engine::Vector2 screen = script.App().Part<Engine::Screen>().Size();
    Engine::Rect area(0, 0, screen.x, screen.y);
    const auto shown = [](const char* path) -> const Engine::RectTransform* {
        try {
            const Engine::SceneObject& object = Engine::FindObject(path);
            return object.IsActive() ? object.Rect() : nullptr;
        } catch (const Engine::Exception&) {
            return nullptr;
        }
    };
    const int guess = random.Range(0, 4);
    const Engine::RectTransform* place = guess < 2 ? shown("Lesson/Mask/Covers/Hole") : nullptr;
    for (const char* button : {"Lesson/Erasing/Confirm", "Lesson/Reviving/Confirm"}) {
        if (guess < 2 && !place) place = shown(button);
    }
    if (!place && guess < 3) place = shown("Bottom/Board");
    if (place) {
        const auto corners = place->WorldCorners();
        const Engine::Vector2 min = Engine::ScreenPoint(nullptr, corners[0]);
        const Engine::Vector2 max = Engine::ScreenPoint(nullptr, corners[2]);
        area = {min.x, min.y, max.x - min.x, max.y - min.y};
    }
    return {random.Range(area.x, area.x + area.width), random.Range(area.y, area.y + area.height)};
}

// Taps, holds and drags without a plan, until the quest has ended.
Routine Stumble(Script& script, std::uint32_t seed) {
    constexpr float kMostSeconds = 1200;
    co_yield WaitUntil([&script] { return FindLevel(script); }, "its level");
    Engine::Random random(seed);
    Engine::Input& input = script.App().Part<Engine::Input>();
    for (float time = 0; FindLevel(script); time += Tessel::Coroutine::Delta()) {
        if (time > kMostSeconds) throw Engine::Exception("the player is stuck");
        if (IsWalking(script) && random.Range(0, 2) == 0) co_yield Walk(script, random.Range(0, 4) ? 0.2f : -0.2f, 1);
        input.PointerDown(GuessPoint(script, random));
        co_yield NextFrame;
        if (random.Range(0, 5) == 0) co_yield Tessel::Coroutine::Sleep(0.6f);
        if (random.Range(0, 4) != 0) input.PointerMove(GuessPoint(script, random));
        co_yield NextFrame;
        input.PointerUp(input.PointerPosition());
        co_yield NextFrame;
    }
}

Routine EndQuest(Script& script, LeaveQuestResult result) {
    co_yield WaitUntil([&script] { return IsWalking(script) || IsTalking(script); }, "a road or a talk");
    const auto run = FindLevel(script)->PlayerBattleData();
    while (!IsWalking(script)) {
        if (run->BattleEnd && run->BattleResult == result) co_return;  // its last talk led to no other road
        if (run->BattleEnd) throw Engine::Exception("the quest has come to another end");
        if (IsTalking(script)) co_yield Listen(script);
        co_yield NextFrame;
    }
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
    script.Add("stumble through quest SEED",
               [&script](ScriptLine line) { return Stumble(script, static_cast<std::uint32_t>(line.Number(0))); });
    // The same, with pictures of its roads, talks and fights.
    script.Add("show quest NAME", [&script](ScriptLine line) { return Play(script, false, line.Text(0)); });
    script.Add("win quest", [&script](ScriptLine) { return EndQuest(script, LeaveQuestResult::QuestSuccess); });
    script.Add("lose quest", [&script](ScriptLine) { return EndQuest(script, LeaveQuestResult::QuestFail); });
}

}  // namespace Tavrin::Omber
