#include <chrono>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

#include "app/Main.h"
#include "app/Script.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/render/Pictures.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/testing/FrameTimes.h"
#include "engine/testing/Touch.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::Coroutine;
using Tessel::NextFrame;

namespace {

// What is waited for comes within so many seconds of the game and of the world, or not at all.
constexpr float kPatience = 30;
constexpr std::chrono::seconds kRealPatience(10);
// With others, who play no faster than they can.
constexpr std::chrono::seconds kPatienceWithOthers(60);
constexpr float kSecondsOfHaste = 1;  // before one waits for them at the world's pace
constexpr int kDragFrames = 10;

Input& InputOf(const Script& script) { return script.App().Part<Input>(); }

Routine Hold(Script& script, Vector2 point, float seconds) {
    InputOf(script).PointerDown(point);
    co_yield NextFrame;
    co_yield Coroutine::Sleep(seconds);
    InputOf(script).PointerUp(point);
    co_yield NextFrame;
}

Routine Drag(Script& script, Vector2 from, Vector2 to) {
    InputOf(script).PointerDown(from);
    co_yield NextFrame;
    for (int i = 1; i <= kDragFrames; ++i) {
        InputOf(script).PointerMove(Lerp(from, to, static_cast<float>(i) / kDragFrames));
        co_yield NextFrame;
    }
    InputOf(script).PointerUp(to);
    co_yield NextFrame;
}

// Pixels of the screen for one of the page that an object belongs to.
float ScaleAt(const Script& script, const SceneObject& object) {
    const Canvas* const canvas = object.GetInParents<Canvas>();
    return canvas ? canvas->Root().PixelsPerUnit() : script.App().Part<Screen>().Size().y / 1080;
}

// Until the object is as it should be: `fault` answers what is missing, or nothing.
Routine WaitFor(Script& script, std::string path, std::function<std::string(const SceneObject&)> fault) {
    const auto patience = script.hasCompany ? kPatienceWithOthers : kRealPatience;
    const auto start = std::chrono::steady_clock::now();
    for (float waited = 0;; waited += Coroutine::Delta()) {
        std::string missing;
        try {
            missing = fault(FindObject(path));
            if (missing.empty()) co_return;
        } catch (const Exception& absent) {
            missing = absent.what();
        }
        if (waited > kPatience && std::chrono::steady_clock::now() - start > patience) throw Exception(missing);
        if (script.hasCompany && waited > kSecondsOfHaste) script.KeepPace();
        co_yield NextFrame;
    }
}

std::string FaultOfSight(const SceneObject& object) {
    if (!object.IsActive()) return "it is switched off";
    return IsCovered(object) ? "it is covered" : "";
}

std::string FaultOfText(const SceneObject& object, const std::string& wanted) {
    const Label* const label = object.Get<Label>();
    if (!label) return "it has no text";
    return label->Text() == wanted && object.IsActive() ? "" : "it says \"" + label->Text() + "\"";
}

// Like somebody who looks again and again whether others have done their part: touches two things by turns.
Routine TapUntil(Script& script, std::string first, std::string second, std::string path,
                 std::function<std::string(const SceneObject&)> fault) {
    constexpr float kSecondsToLeave = 0.6f, kSecondsToLook = 1.5f;  // what was there before may still be seen
    const auto start = std::chrono::steady_clock::now();
    for (;; std::swap(first, second)) {
        script.KeepPace();
        co_yield Hold(script, TouchPointOf(FindObject(first)), 0);
        co_yield Coroutine::Sleep(kSecondsToLeave);
        std::string missing;
        for (float looked = 0; looked < kSecondsToLook; looked += Coroutine::Delta()) {
            co_yield NextFrame;
            try {
                missing = fault(FindObject(path));
                if (missing.empty()) co_return;
            } catch (const Exception& absent) {
                missing = absent.what();
            }
        }
        if (std::chrono::steady_clock::now() - start > kPatienceWithOthers) throw Exception(missing);
    }
}

// Among the texts in sight below an object, this one stands once.
std::string FaultOfHolding(const SceneObject& object, const std::string& wanted) {
    int count = 0;
    for (const Label* const label : object.GetAllInChildren<Label>()) {
        const auto* const group = label->GetInParents<CanvasGroup>();
        count += label->Text() == wanted && !(group && group->Alpha() == 0);
    }
    return count == 1 ? "" : "it holds \"" + wanted + "\" " + std::to_string(count) + " times";
}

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
    "Summary/LevelUp/Window/Buttons/Yes",
    "Summary/Stage/Player/Onward",
    "SmallNotice/Window/Buttons/Yes",
    "Banners/Bars/Back",
    "FunctionBar/Strip/AdventureBall/AdventureButton",
};

// Where a finger reaches an object, if it does.
std::optional<Vector2> ReachablePoint(std::string_view path) {
    try {
        return TouchPointOf(FindObject(path));
    } catch (const Exception&) {
        return std::nullopt;
    }
}

// All that is written below an object's parent's parent: the window of a button.
std::string TextsAround(const SceneObject& button) {
    std::string texts;
    for (const Label* label : button.Parent()->Parent()->GetAllInChildren<Label>()) texts += " | " + label->Text();
    return texts;
}

// Presses the button of a warning that no answer has come.
void AskAgain(Engine::App& app) {
    constexpr const char* kYes = "Warnings/Warning/Question/Window/Buttons/Yes";
    if (!ReachablePoint(kYes)) return;
    const SceneObject& yes = FindObject(kYes);
    if (TextsAround(yes).contains(app.Part<Localization>().TranslateOrTerm("Error/NETWORK_ERROR")))
        yes.Get<Button>()->Click();
}

// Like a patient player, who answers yes to everything, and where that doesn't help tries the next thing.
Routine ComeTo(Script& script, std::string path) {
    const auto start = std::chrono::steady_clock::now();
    std::size_t next = 0;
    for (float waited = 0; !ReachablePoint(path); waited += Coroutine::Delta()) {
        if (waited > 4 * kPatience && std::chrono::steady_clock::now() - start > 4 * kRealPatience)
            throw Exception("there is no way to it");
        for (std::size_t tried = 0; tried < std::size(kOnTheWay); ++tried) {
            const char* const step = kOnTheWay[next++ % std::size(kOnTheWay)];
            const std::optional<Vector2> point = ReachablePoint(step);
            if (!point) continue;
            std::printf("%s%s\n", step,
                        std::string_view(step).ends_with("Yes") ? TextsAround(FindObject(step)).c_str() : "");
            co_yield Hold(script, *point, 0);
            co_yield Coroutine::Sleep(0.5f);
            break;
        }
        co_yield NextFrame;
    }
}

// A player of whom one can expect anything.
Routine TouchAnywhere(Script& script, float seconds, std::uint32_t seed) {
    static constexpr const char* kTexts[] = {"a", "Wren", "12", "\u65e5\u672c", "\U0001F642", "<color=red>", "e\u0301"};
    Random random(seed);
    bool isDown = false;
    for (float time = 0; time < seconds; time += Coroutine::Delta()) {
        Input& input = InputOf(script);
        const Vector2 screen = script.App().Part<Screen>().Size();
        const Vector2 point{random.Range(0.0f, screen.x), random.Range(0.0f, screen.y)};
        switch (random.Range(0, 12)) {
            case 0:
            case 1:
            case 2:
            case 3:
                isDown ? input.PointerUp(input.PointerPosition()) : input.PointerDown(point);
                isDown = !isDown;
                break;
            case 4:
            case 5: input.PointerMove(point); break;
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
    if (isDown) InputOf(script).PointerUp({-1, -1});
    co_yield NextFrame;
}

// The next program finds what is on the disk now, whatever this one does on its way out.
Routine Kill(Script& script) {
    namespace fs = std::filesystem;
    const std::string folder = script.App().Part<Paths>().DataPath();
    const auto kept = std::make_shared<const PassingFolder>();
    fs::copy(folder, kept->Path(), fs::copy_options::recursive);
    script.App().Quit();
    script.StartAnew([folder, kept] {
        fs::remove_all(folder);
        fs::copy(kept->Path(), folder, fs::copy_options::recursive);
    });
    co_yield NextFrame;
}

Routine HoldKey(Script& script, InputKey key, float seconds) {
    InputOf(script).Hold(key, true);
    co_yield Coroutine::Sleep(seconds);
    InputOf(script).Hold(key, false);
    co_yield NextFrame;
}

}  // namespace

void AddCommonWords(Script& script) {
    script.Add("tap OBJECT",
               [&script](ScriptLine line) { return Hold(script, TouchPointOf(FindObject(line.Text(0))), 0); });
    script.Add("hold OBJECT SECONDS", [&script](ScriptLine line) {
        return Hold(script, TouchPointOf(FindObject(line.Text(0))), line.Number(1));
    });
    script.Add("press OBJECT", [&script](ScriptLine line) -> Routine {
        InputOf(script).PointerDown(TouchPointOf(FindObject(line.Text(0))));
        co_yield NextFrame;
    });
    script.Add("move by X Y", [&script](ScriptLine line) -> Routine {
        Input& input = InputOf(script);
        input.PointerMove(input.PointerPosition() + Vector2{line.Number(0), line.Number(1)});
        co_yield NextFrame;
    });
    script.Add("release", [&script](ScriptLine) -> Routine {
        InputOf(script).PointerUp(InputOf(script).PointerPosition());
        co_yield NextFrame;
    });
    script.Add("drag OBJECT to OBJECT", [&script](ScriptLine line) {
        return Drag(script, TouchPointOf(FindObject(line.Text(0))), ScreenPointOf(FindObject(line.Text(1))));
    });
    script.Add("drag OBJECT by X Y", [&script](ScriptLine line) {
        const SceneObject& object = FindObject(line.Text(0));
        const Vector2 from = TouchPointOf(object);
        return Drag(script, from, from + Vector2{line.Number(1), line.Number(2)} * ScaleAt(script, object));
    });
    script.Add("type TEXT", [&script](ScriptLine line) -> Routine {
        if (!InputOf(script).TextInput()) throw Exception("no text is being edited");
        InputOf(script).Type(line.Text(0));
        co_yield NextFrame;
    });
    // All that stands in the field that is being edited.
    script.Add("erase", [&script](ScriptLine) -> Routine {
        constexpr int kMost = 100;
        for (int i = 0; i < kMost; ++i) InputOf(script).Press(InputKey::Backspace);
        co_yield NextFrame;
    });
    script.Add("back", [&script](ScriptLine) -> Routine {
        InputOf(script).Press(InputKey::Back);
        co_yield NextFrame;
    });
    script.Add("hold arrow right SECONDS",
               [&script](ScriptLine line) { return HoldKey(script, InputKey::Right, line.Number(0)); });
    script.Add("hold arrow left SECONDS",
               [&script](ScriptLine line) { return HoldKey(script, InputKey::Left, line.Number(0)); });
    script.Add("wait for OBJECT", [&script](ScriptLine line) { return WaitFor(script, line.Text(0), FaultOfSight); });
    for (const char* const form : {"expect OBJECT to say TEXT", "wait for OBJECT to say TEXT"}) {
        script.Add(form, [&script](ScriptLine line) {
            return WaitFor(script, line.Text(0),
                           [text = line.Text(1)](const SceneObject& object) { return FaultOfText(object, text); });
        });
    }
    script.Add("tap OBJECT and OBJECT until OBJECT comes", [&script](ScriptLine line) {
        return TapUntil(script, line.Text(0), line.Text(1), line.Text(2), FaultOfSight);
    });
    script.Add("tap OBJECT and OBJECT until OBJECT says TEXT", [&script](ScriptLine line) {
        return TapUntil(script, line.Text(0), line.Text(1), line.Text(2),
                        [text = line.Text(3)](const SceneObject& object) { return FaultOfText(object, text); });
    });
    script.Add("lost answers are asked for again", [&script](ScriptLine) -> Routine {
        script.App().At(Phase::Update, 0, [&app = script.App()] { AskAgain(app); });
        co_return;
    });
    script.Add("expect OBJECT to hold just one TEXT", [&script](ScriptLine line) {
        return WaitFor(script, line.Text(0),
                       [text = line.Text(1)](const SceneObject& object) { return FaultOfHolding(object, text); });
    });
    script.Add("come to OBJECT", [&script](ScriptLine line) { return ComeTo(script, line.Text(0)); });
    script.Add("wait SECONDS", [](ScriptLine line) { return Coroutine::Sleep(line.Number(0)); });
    script.Add("shot NAME", [&script](ScriptLine line) -> Routine {
        script.TakePicture(line.Text(0));
        co_return;
    });
    script.Add("language NAME", [&script](ScriptLine line) -> Routine {
        auto& texts = script.App().Part<Localization>();
        std::string name = line.Text(0);  // or its code: "ko_KR"
        for (const std::string& language : texts.Languages()) {
            if (LanguageName::ToCode(language) == name) name = language;
        }
        texts.SetLanguage(name);
        if (texts.Language() != name) throw Exception("there are no texts in it");
        co_return;
    });
    script.Add("message NAME", [&script](ScriptLine line) -> Routine {
        Main* const main = script.App().Part<Scenes>().Find<Main>();
        if (!main || !main->Object().Call(line.Text(0))) throw Exception("the program takes no such message");
        co_yield NextFrame;
    });
    script.Add("restart", [&script](ScriptLine) -> Routine {
        script.App().Quit();
        script.StartAnew();
        co_yield NextFrame;
    });
    script.Add("kill", [&script](ScriptLine) { return Kill(script); });
    script.Add("anywhere SECONDS SEED", [&script](ScriptLine line) {
        return TouchAnywhere(script, line.Number(0), static_cast<std::uint32_t>(line.Number(1)));
    });
    script.Add("stats NAME", [&script](ScriptLine line) -> Routine {
        std::printf("%s: %s\n", line.Text(0).c_str(), script.App().Part<FrameTimes>().Report().c_str());
        co_return;
    });
}

}  // namespace Tavrin::Omber
