#include <chrono>
#include <cstdio>
#include <optional>
#include <vector>

#include "app/script/Script.h"
#include "app/script/ScriptWords.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/math/Random.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/testing/Touch.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::Coroutine;
using Tessel::NextFrame;

namespace {

// Seconds of the game and of the world in which there is a way to everything.
constexpr float kPatience = 120;
constexpr std::chrono::seconds kRealPatience(40);
constexpr float kIdle = 5;  // until he turns back

// What a player touches on the way to a place: the answers to all that is asked, and what lets one pass.
constexpr const char* kOnTheWay[] = {
    "Main/Dialogs/Warnings/Warning/Question/Window/Buttons/Yes",
    "Dialogs/Warnings/Warning/Question/Window/Buttons/Yes",
    "Opening/Corner/Skip",
    "Opening/Ground",
    "TavrinPass/Login/Window/Guest",
    "Terms/Window/AcceptButton",
    "Terms/Window/Agree/IAgreeToggle",
    "Title/Begin",
    "Summary/Stage/Player/Onward",
    "SmallNotice/Window/Buttons/Yes",
    "Banners/Bars/Back",
    "FunctionBar/Strip/AdventureBall/AdventureButton",
};

// All that is written below an object's parent's parent: the window of a button.
std::string TextsAround(const SceneObject& button) {
    std::string texts;
    for (const Label* label : button.Parent()->Parent()->GetAllInChildren<Label>()) texts += " | " + label->Text();
    return texts;
}

// Presses the button of a warning that no answer has come.
void AskAgain(Engine::App& app) {
    constexpr const char* kYes = "Warnings/Warning/Question/Window/Buttons/Yes";
    if (!PointInReach(kYes)) return;
    const SceneObject& yes = FindObject(kYes);
    if (TextsAround(yes).contains(app.Part<Localization>().TranslateOrTerm("Error/NETWORK_ERROR")))
        yes.Get<Button>()->Click();
}

// Like a patient player, who answers yes to everything, and where that doesn't help tries the next thing.
Routine ComeTo(Script& script, std::string path) {
    const auto start = std::chrono::steady_clock::now();
    std::size_t next = 0;
    float idle = 0;
    for (float waited = 0; !PointInReach(path); waited += Coroutine::Delta()) {
        if (waited > kPatience && std::chrono::steady_clock::now() - start > kRealPatience) {
            script.TakePicture("no_way");
            throw Exception("there is no way to it");
        }
        for (std::size_t tried = 0; tried < std::size(kOnTheWay); ++tried) {
            const char* const step = kOnTheWay[next++ % std::size(kOnTheWay)];
            const std::optional<Vector2> point = PointInReach(step);
            if (!point) continue;
            std::printf("%s%s\n", step,
                        std::string_view(step).ends_with("Yes") ? TextsAround(FindObject(step)).c_str() : "");
            co_yield Hold(script, *point, 0);
            co_yield Coroutine::Sleep(0.5f);
            idle = 0;
            break;
        }
        co_yield NextFrame;
        if ((idle += Coroutine::Delta()) < kIdle) continue;
        idle = 0;
        script.App().Part<Input>().Press(InputKey::Back);
    }
}

// Where one presses: as often as not on a button that is within reach.
Vector2 AnyPlace(Engine::App& app, Random& random) {
    const Vector2 screen = app.Part<Screen>().Size();
    const Vector2 anywhere{random.Range(0.0f, screen.x), random.Range(0.0f, screen.y)};
    if (random.Range(0, 2) == 0) return anywhere;
    std::vector<const Button*> buttons;
    for (const Button* button : app.Part<Scenes>().FindAll<Button>()) {
        if (button->Object().IsActive()) buttons.push_back(button);
    }
    if (buttons.empty()) return anywhere;
    const SceneObject& one =
        buttons[static_cast<std::size_t>(random.Range(0, static_cast<int>(buttons.size())))]->Object();
    return IsCovered(one) ? anywhere : ScreenPointOf(one);
}

// A player of whom one can expect anything.
Routine TouchAnywhere(Script& script, float seconds, std::uint32_t seed) {
    static constexpr const char* kTexts[] = {"a", "Wren", "12", "\u65e5\u672c", "\U0001F642", "<color=red>", "e\u0301"};
    Random random(seed);
    bool isDown = false;
    for (float time = 0; time < seconds; time += Coroutine::Delta()) {
        Input& input = script.App().Part<Input>();
        switch (random.Range(0, 12)) {
            case 0:
            case 1:
            case 2:
            case 3:
                isDown ? input.PointerUp(input.PointerPosition()) : input.PointerDown(AnyPlace(script.App(), random));
                isDown = !isDown;
                break;
            case 4:
            case 5: input.PointerMove(AnyPlace(script.App(), random)); break;
            case 6: input.Type(kTexts[random.Range(0, static_cast<int>(std::size(kTexts)))]); break;
            case 7:
                if (random.Range(0, 4) == 0) input.Press(static_cast<InputKey>(random.Range(0, 8)));
                break;
            default: break;  // looks at what it has done
        }
        co_yield NextFrame;
        // Whoever presses the back key often enough leaves the game, and comes back.
        if (script.App().IsQuitting()) {
            script.StartAnew();
            isDown = false;
            co_yield NextFrame;
        }
    }
    if (isDown) script.App().Part<Input>().PointerUp({-1, -1});
    co_yield NextFrame;
}

}  // namespace

void AddPlayerWords(Script& script) {
    script.Add("come to OBJECT", [&script](ScriptLine line) { return ComeTo(script, line.Text(0)); });
    script.Add("lost answers are asked for again", [&script](ScriptLine) -> Routine {
        script.App().At(Phase::Update, 0, [&app = script.App()] { AskAgain(app); });
        co_return;
    });
    script.Add("anywhere SECONDS SEED", [&script](ScriptLine line) {
        return TouchAnywhere(script, line.Number(0), static_cast<std::uint32_t>(line.Number(1)));
    });
}

}  // namespace Tavrin::Omber
