/*
 * Plays a finger and a keyboard by passing pointer and key events to the program's Input. The
 * gestures are routines that yield between their events, so that the program gets a frame to react
 * to each of them. "press", "move by" and "release" split a gesture over several lines, which are
 * held together only by the pointer position that Input keeps.
 */
#include "app/script/Script.h"
#include "app/script/ScriptWords.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/render/Screen.h"
#include "engine/testing/Touch.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::Coroutine;
using Tessel::NextFrame;

namespace {

constexpr int kDragFrames = 10;

Input& InputOf(const Script& script) { return script.App().Part<Input>(); }

Routine Drag(Script& script, Vector2 from, Vector2 to) {
    InputOf(script).PointerDown(from);
    co_yield NextFrame;
    // Starts at 1, since the finger is already at from, and ends exactly on to: from 100 to 200 it
    // goes 110, 120 and so on up to 200. With the frames after down and up, a drag takes 12. The
    // cast keeps the division from giving 0 until the last step.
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
    // Without a canvas, the page counts as 1080 units high: a screen of 2160 pixels gives 2.
    return canvas ? canvas->Root().PixelsPerUnit() : script.App().Part<Screen>().Size().y / 1080;
}

Routine HoldKey(Script& script, InputKey key, float seconds) {
    InputOf(script).Hold(key, true);
    co_yield Coroutine::Sleep(seconds);
    InputOf(script).Hold(key, false);
    co_yield NextFrame;
}

}  // namespace

Routine Hold(Script& script, Vector2 point, float seconds) {
    InputOf(script).PointerDown(point);
    // Even with 0 seconds, down and up fall into different frames.
    co_yield NextFrame;
    co_yield Coroutine::Sleep(seconds);
    InputOf(script).PointerUp(point);
    co_yield NextFrame;
}

void AddTouchWords(Script& script) {
    // The object is looked up once, when the line begins. If it isn't there, the line fails at
    // once; only "wait for" has patience.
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
        // Added as it is, without the scale that "drag OBJECT by" applies.
        input.PointerMove(input.PointerPosition() + Vector2{line.Number(0), line.Number(1)});
        co_yield NextFrame;
    });
    script.Add("release", [&script](ScriptLine) -> Routine {
        InputOf(script).PointerUp(InputOf(script).PointerPosition());
        co_yield NextFrame;
    });
    script.Add("drag OBJECT to OBJECT", [&script](ScriptLine line) {
        // Both points are fixed before the finger goes down, so an object that moves meanwhile
        // isn't followed.
        return Drag(script, TouchPointOf(FindObject(line.Text(0))), ScreenPointOf(FindObject(line.Text(1))));
    });
    script.Add("drag OBJECT by X Y", [&script](ScriptLine line) {
        const SceneObject& object = FindObject(line.Text(0));
        const Vector2 from = TouchPointOf(object);
        // X and Y are in units of the object's page: at a scale of 2, 100 of them are 200 pixels.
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
        // All presses are made before the next frame, so erasing takes one frame.
        for (int i = 0; i < kMost; ++i) InputOf(script).Press(InputKey::Backspace);
        co_yield NextFrame;
    });
    script.Add("back", [&script](ScriptLine) -> Routine {
        InputOf(script).Press(InputKey::Back);
        co_yield NextFrame;
    });
    // "hold OBJECT SECONDS" is tried first, but "right" isn't a number, so the line comes through
    // to this form. Fixed words take no place, which makes the seconds place 0.
    script.Add("hold arrow right SECONDS",
               [&script](ScriptLine line) { return HoldKey(script, InputKey::Right, line.Number(0)); });
    script.Add("hold arrow left SECONDS",
               [&script](ScriptLine line) { return HoldKey(script, InputKey::Left, line.Number(0)); });
}

}  // namespace Tavrin::Omber
