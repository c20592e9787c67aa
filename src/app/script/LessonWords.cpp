#include "app/script/LessonWords.h"

#include <limits>
#include <optional>
#include <span>
#include <vector>

#include "app/script/Script.h"
#include "app/script/ScriptWords.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/math/Random.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/testing/Touch.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "tutorial/MetagameTutorialUiView.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::Coroutine;
using Tessel::NextFrame;

namespace {

constexpr float kPatience = 20, kRest = 3;  // seconds until something has to happen, and after which all is over
constexpr float kHold = 8;                  // that a touch may take

// These lie over every lesson.
constexpr const char* kWarnings[] = {
    "Main/Dialogs/Warnings/Warning/Question/Window/Buttons/Yes",
    "Dialogs/Warnings/Warning/Question/Window/Buttons/Yes",
};
// What one touches where no lesson says so: on the way back from a quest, a window that asks, stones over the lake.
constexpr const char* kUntaught[] = {
    "Questions/SmallQuestion/Window/Buttons/Yes",
    "Questions/RankUp/Window/Buttons/Yes",
    "Questions/SmallNotice/Window/Buttons/Yes",
    "Summary/Stage/Player/Onward",
    "Name/Window/Only",
    "Summoned/Roll/Phase2/Tap",
};

struct Sight {
    std::string text;
    // Where one might touch: what the hand points at, or else the middle of what isn't covered. Empty when there is
    // nothing to do just now.
    std::vector<Vector2> places;
    bool isOver = false;  // nothing is covered, and nothing said

    bool operator==(const Sight&) const = default;
};

// At and before the tip of a hand, which is the root's right end, or the left one when it is turned.
std::vector<Vector2> PointedAt(const SceneObject& hand) {
    const RectTransform& root = *hand.Rect();
    const float pixel = hand.GetInParents<Canvas>()->Root().PixelsPerUnit();
    const bool isTurned = hand.FindChild("Image")->Transform().LocalScale().x < 0;
    const float side = isTurned ? -1 : 1;
    const Vector2 middle = ScreenPointOf(hand);
    std::vector<Vector2> places;
    for (const float before : {0.0f, 60.0f, 160.0f}) {
        places.push_back(middle + Vector2{side * (root.Width() / 2 + before) * pixel, 0});
    }
    return places;
}

Sight Look(const Script& script) {
    const auto* const view = script.App().Part<Scenes>().Find<Tutorial::Metagame::MetagameTutorialUiView>();
    if (!view) return {.text = {}, .places = {}, .isOver = true};
    const auto find = [&](const char* path) {
        const SceneObject* const part = view->Object().FindChild(path);
        return part && part->IsActive() ? part : nullptr;
    };
    Sight sight;
    if (const SceneObject* const label = find("Text/Box/Label")) sight.text = label->Get<Label>()->Text();
    if (find("Mask/Covers/All")) sight.places = {script.App().Part<Screen>().Size() * 0.5f};
    if (const SceneObject* const hand = find("Finger")) sight.places = PointedAt(*hand);
    if (const SceneObject* const hole = find("Mask/Covers/Hole")) sight.places.push_back(ScreenPointOf(*hole));
    sight.isOver = sight.places.empty() && sight.text.empty() && !find("Mask/Covers/AllInvisible");
    return sight;
}

std::optional<Vector2> FirstInReach(std::span<const char* const> paths) {
    for (const char* path : paths) {
        if (const auto point = PointInReach(path)) return point;
    }
    return std::nullopt;
}

std::optional<Vector2> Untaught(const Sight& sight) {
    const std::optional<Vector2> warning = FirstInReach(kWarnings);
    return warning || !sight.places.empty() ? warning : FirstInReach(kUntaught);
}

// As short as a tap if that is enough, or else until something happens.
Routine Touch(Script& script, Sight before) {
    Input& input = script.App().Part<Input>();
    for (const float most : {0.05f, kHold}) {
        for (const Vector2 place : before.places) {
            input.PointerDown(place);
            for (float time = 0; time < most && Look(script) == before; time += Coroutine::Delta()) co_yield NextFrame;
            input.PointerUp(place);
            for (float time = 0; time < 1; time += Coroutine::Delta()) {
                co_yield NextFrame;
                const Sight now = Look(script);
                if (now != before || Untaught(now)) co_return;
            }
        }
    }
    throw Exception("the lesson doesn't go on: \"" + before.text + "\"");
}

// Follows the next lesson to its end, for so many touches, or until an object can be touched.
Routine Learn(Script& script, std::string name, int touches = std::numeric_limits<int>::max(), std::string goal = {}) {
    std::optional<Vector2> lastUntaught;
    int pictures = 0;
    bool hasBegun = false;
    for (float waited = 0, rest = 0; touches > 0 && (rest < kRest || !hasBegun); waited += Coroutine::Delta()) {
        if (waited > kPatience) throw Exception(!hasBegun ? "there is no lesson" : "the lesson doesn't go on");
        const Sight sight = Look(script);
        const std::optional<Vector2> untaught = Untaught(sight);
        rest = sight.isOver && !untaught ? rest + Coroutine::Delta() : 0;
        if (sight.places.empty() && !untaught) {
            co_yield NextFrame;
            continue;
        }
        co_yield Coroutine::Sleep(0.8f);
        if (Look(script) != sight || Untaught(sight) != untaught) continue;
        if (!goal.empty() && PointInReach(goal)) co_return;
        if (!untaught || untaught != lastUntaught) script.TakePicture(name + "_" + std::to_string(++pictures));
        lastUntaught = untaught;
        if (untaught) {
            co_yield Hold(script, *untaught);
        } else {
            hasBegun = true;
            --touches;
            co_yield Touch(script, sight);
        }
        waited = 0;
    }
}

// Taps, holds and drags anywhere, but as often as not near what isn't covered, until the next lesson is over.
Routine Fumble(Script& script, std::uint32_t seed) {
    constexpr float kLong = 300, kNear = 0.2f;
    Random random(seed);
    Input& input = script.App().Part<Input>();
    const Vector2 screen = script.App().Part<Screen>().Size();
    const auto anywhere = [&] { return Vector2{random.Range(0.0f, screen.x), random.Range(0.0f, screen.y)}; };
    bool hasBegun = false;
    for (float time = 0, rest = 0; rest < kRest || !hasBegun; time += Coroutine::Delta()) {
        if (time > kLong) {
            script.TakePicture("no_way_out_" + std::to_string(seed));
            throw Exception("the lesson has no way out: \"" + Look(script).text + "\"");
        }
        const Sight sight = Look(script);
        const bool isOver = sight.isOver && !Untaught(sight);
        hasBegun |= !sight.isOver;
        rest = isOver ? rest + Coroutine::Delta() : 0;
        if (isOver) {
            co_yield NextFrame;
            continue;
        }
        const int kind = random.Range(0, 12);
        Vector2 from = anywhere();
        if (!sight.places.empty() && random.Range(0, 2) == 0) {
            from = sight.places.back() + (from - screen * 0.5f) * kNear;
        }
        const Vector2 to = kind == 0 ? anywhere() : from;
        const float seconds = kind < 2 ? random.Range(0.2f, 2.0f) : 0;
        input.PointerDown(from);
        co_yield NextFrame;
        for (float held = 0; held < seconds; held += Coroutine::Delta(), time += Coroutine::Delta()) {
            input.PointerMove(Lerp(from, to, held / seconds));
            co_yield NextFrame;
        }
        input.PointerUp(to);
        co_yield NextFrame;
        time += Coroutine::Delta();
    }
}

}  // namespace

void AddLessonWords(Script& script) {
    script.Add("learn NAME", [&script](ScriptLine line) { return Learn(script, line.Text(0)); });
    script.Add("learn NAME for COUNT touches",
               [&script](ScriptLine line) { return Learn(script, line.Text(0), static_cast<int>(line.Number(1))); });
    script.Add("learn NAME until OBJECT comes", [&script](ScriptLine line) {
        return Learn(script, line.Text(0), std::numeric_limits<int>::max(), line.Text(1));
    });
    script.Add("fumble SEED",
               [&script](ScriptLine line) { return Fumble(script, static_cast<std::uint32_t>(line.Number(0))); });
}

}  // namespace Tavrin::Omber
