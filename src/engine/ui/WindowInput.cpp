#include "engine/ui/WindowInput.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_keycode.h>

#include "engine/render/Window.h"
#include "engine/ui/IWheelHandler.h"
#include "engine/ui/Input.h"

namespace Engine {
namespace {

struct KeyRow {
    SDL_Keycode code;
    InputKey key;
    bool repeats;
};
constexpr KeyRow kKeys[] = {
    {SDLK_ESCAPE, InputKey::Back, false},        {SDLK_AC_BACK, InputKey::Back, false},
    {SDLK_RETURN, InputKey::Return, false},      {SDLK_KP_ENTER, InputKey::Return, false},
    {SDLK_BACKSPACE, InputKey::Backspace, true}, {SDLK_DELETE, InputKey::Delete, true},
    {SDLK_LEFT, InputKey::Left, true},           {SDLK_RIGHT, InputKey::Right, true},
    {SDLK_HOME, InputKey::Home, true},           {SDLK_END, InputKey::End, true},
    {SDLK_TAB, InputKey::Next, false},
};

void Paste(Input& input) {
    char* text = SDL_GetClipboardText();
    if (text && *text) input.Type(text);
    SDL_free(text);
}

void Scroll(Input& input, const WindowEvent& event) {
    const SceneObject* const object = input.ObjectAt(event.position);
    if (auto* const list = object ? object->GetInParents<IWheelHandler>() : nullptr) list->Wheel(event.notches);
}

}  // namespace

void ConnectInput(Window& window, Input& input) {
    input.CaretMoved.Connect([&window](Vector2 position) { window.SetTextPlace(position); });
    window.Event.Connect([&input](const WindowEvent& event) {
        switch (event.kind) {
            case WindowEvent::Kind::PointerDown: input.PointerDown(event.position); break;
            case WindowEvent::Kind::PointerMove: input.PointerMove(event.position); break;
            case WindowEvent::Kind::PointerUp: input.PointerUp(event.position); break;
            case WindowEvent::Kind::Wheel: Scroll(input, event); break;
            case WindowEvent::Kind::Text: input.Type(event.text); break;
            case WindowEvent::Kind::Key:
                if (event.withControl && event.key == SDLK_v) Paste(input);
                if (event.withControl && event.key == SDLK_a) input.Press(InputKey::All);
                if (event.withControl && event.key == SDLK_RETURN) {
                    input.Type("\n");  // where Return alone ends the edit
                    break;
                }
                for (const KeyRow& row : kKeys) {
                    if (row.code != event.key) continue;
                    input.Hold(row.key, true);
                    if (row.repeats || !event.isRepeated) input.Press(row.key);
                }
                break;
            case WindowEvent::Kind::KeyUp:
                for (const KeyRow& row : kKeys) {
                    if (row.code == event.key) input.Hold(row.key, false);
                }
                break;
        }
    });
}

}  // namespace Engine
