#include <chrono>
#include <functional>

#include "app/script/Script.h"
#include "app/script/ScriptWords.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/math/Vector.h"
#include "engine/render/Screen.h"
#include "engine/testing/Touch.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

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

// Answers what an object lacks to be as it should, or nothing.
using Fault = std::function<std::string(const SceneObject&)>;

std::string FaultAt(const std::string& path, const Fault& fault) {
    try {
        return fault(FindObject(path));
    } catch (const Exception& absent) {
        return absent.what();
    }
}

Routine WaitFor(Script& script, std::string path, Fault fault) {
    const auto patience = script.hasCompany ? kPatienceWithOthers : kRealPatience;
    const auto start = std::chrono::steady_clock::now();
    for (float waited = 0;; waited += Coroutine::Delta()) {
        const std::string missing = FaultAt(path, fault);
        if (missing.empty()) co_return;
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

// Among the texts in sight below an object, this one stands once.
std::string FaultOfHolding(const SceneObject& object, const std::string& wanted) {
    int count = 0;
    for (const Label* const label : object.GetAllInChildren<Label>()) {
        const auto* const group = label->GetInParents<CanvasGroup>();
        count += label->Text() == wanted && !(group && group->Alpha() == 0);
    }
    return count == 1 ? "" : "it holds \"" + wanted + "\" " + std::to_string(count) + " times";
}

// Like somebody who looks again and again whether others have done their part: touches two things by turns, as far as
// nothing lies over them.
Routine TapUntil(Script& script, std::string first, std::string second, std::string path, Fault fault) {
    constexpr float kSecondsToLeave = 0.6f, kSecondsToLook = 1.5f;  // what was there before may still be seen
    const auto start = std::chrono::steady_clock::now();
    for (;; std::swap(first, second)) {
        script.KeepPace();
        if (const auto point = PointInReach(first)) co_yield Hold(script, *point, 0);
        co_yield Coroutine::Sleep(kSecondsToLeave);
        std::string missing;
        for (float looked = 0; looked < kSecondsToLook; looked += Coroutine::Delta()) {
            co_yield NextFrame;
            missing = FaultAt(path, fault);
            if (missing.empty()) co_return;
        }
        if (std::chrono::steady_clock::now() - start > kPatienceWithOthers) throw Exception(missing);
    }
}

}  // namespace

void AddSightWords(Script& script) {
    script.Add("wait for OBJECT", [&script](ScriptLine line) { return WaitFor(script, line.Text(0), FaultOfSight); });
    for (const char* const form : {"expect OBJECT to say TEXT", "wait for OBJECT to say TEXT"}) {
        script.Add(form, [&script](ScriptLine line) {
            return WaitFor(script, line.Text(0),
                           [text = line.Text(1)](const SceneObject& object) { return FaultOfText(object, text); });
        });
    }
    script.Add("expect OBJECT to hold just one TEXT", [&script](ScriptLine line) {
        return WaitFor(script, line.Text(0),
                       [text = line.Text(1)](const SceneObject& object) { return FaultOfHolding(object, text); });
    });
    // Destroyed, not only out of sight.
    script.Add("expect OBJECT to be gone", [](ScriptLine line) -> Routine {
        if (FaultAt(line.Text(0), [](const SceneObject&) { return std::string(); }).empty())
            throw Exception("it is still there");
        co_return;
    });
    script.Add("tap OBJECT and OBJECT until OBJECT comes", [&script](ScriptLine line) {
        return TapUntil(script, line.Text(0), line.Text(1), line.Text(2), FaultOfSight);
    });
    script.Add("tap OBJECT and OBJECT until OBJECT says TEXT", [&script](ScriptLine line) {
        return TapUntil(script, line.Text(0), line.Text(1), line.Text(2),
                        [text = line.Text(3)](const SceneObject& object) { return FaultOfText(object, text); });
    });
    // The screen, from the next frame on, as a window that is drawn to another shape.
    script.Add("resize X Y", [&script](ScriptLine line) -> Routine {
        script.App().Part<Screen>().Resize(ToInt(line.Number(0)), ToInt(line.Number(1)));
        co_yield NextFrame;
    });
    script.Add("wait SECONDS", [](ScriptLine line) { return Coroutine::Sleep(line.Number(0)); });
    script.Add("shot NAME", [&script](ScriptLine line) -> Routine {
        script.TakePicture(line.Text(0));
        co_return;
    });
}

}  // namespace Tavrin::Omber
