#pragma once

#include <string>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/Signal.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

class Camera;
class Collider;

enum class InputKey {
    Back,  // Escape, or the device's own
    Return,
    // For text that is being edited; nobody else hears of them.
    Backspace,
    Delete,
    Left,
    Right,
    Home,
    End,
    All,   // chooses the whole text
    Next,  // goes on to the next one
};

// Takes what is typed while it is being edited.
class ITextInput {
public:
    virtual ~ITextInput() = default;
    virtual void OnType(const std::string& text) = 0;
    virtual void OnKey(InputKey key) = 0;
};

// Keys, the one pointer and typed text. Events of the window, or of a test, wait for the next frame, which gives keys
// first, then the pointer, then text.
class Input : public AppPart {
public:
    explicit Input(App& app);
    // A press doesn't outlast the window: nobody would hear of its end.
    void Pause(bool paused) override;

    void Press(InputKey key);
    void Hold(InputKey key, bool isDown);
    // Positions in pixels from the screen's lower left.
    void PointerDown(Vector2 position) { _queue.push_back({Motion::Down, position}); }
    void PointerMove(Vector2 position);
    void PointerUp(Vector2 position) { _queue.push_back({Motion::Up, position}); }
    void Type(std::string text);

    // True for everybody during one frame. While a text is being edited, Back only ends that.
    bool WentDown(InputKey key) const { return _keys >> static_cast<int>(key) & 1; }
    // Never while a text is being edited.
    bool IsHeld(InputKey key) const { return !_textInput && (_heldKeys >> static_cast<int>(key) & 1) != 0; }

    // The pointer as such, over everything.
    bool PointerWentDown() const { return _wentDown; }
    bool IsPointerHeld() const { return _event.isPressed; }
    bool PointerWentUp() const { return _wentUp; }
    Vector2 PointerPosition() const { return _event.position; }

    // What the pointer is doing.
    const PointerEvent& Pointer() const { return _event; }
    // What the pointer would meet at a point of the screen; none: nothing.
    SceneObject* ObjectAt(Vector2 position) { return Find(position).object; }
    void Select(SceneObject* object);

    // Who gets typed text and the editing keys; none: nobody.
    void SetTextInput(ITextInput* input) { _textInput = input; }
    ITextInput* TextInput() const { return _textInput.Get(); }
    // The foot of the caret, on the screen.
    Signal<Vector2> CaretMoved;

private:
    enum class Motion { Down, Move, Up };
    struct QueuedMotion {
        Motion motion;
        Vector2 position;
    };
    struct QueuedText {
        InputKey key;
        std::string text;  // empty: it is the key
    };
    struct Hit {
        SceneObject* object = nullptr;
        Engine::Camera* camera = nullptr;
        bool isCollider = false;
    };

    void Dispatch();
    void DispatchText();
    void Handle(const QueuedMotion& motion);
    void Down();
    void Move();
    void Up();

    Hit Find(Vector2 position);
    Hit FindBefore(Engine::Camera& camera, Vector2 position);
    void RefreshTargets();
    // Brings what is under the pointer up to date, and tells those that it enters and leaves.
    void Hover();

    App& _app;
    std::vector<QueuedMotion> _queue, _handling;
    std::vector<QueuedText> _typed, _typing;
    std::uint32_t _pressedKeys = 0, _keys = 0, _heldKeys = 0;
    bool _wentDown = false, _wentUp = false;
    bool _isKnown = false;  // the pointer has been somewhere

    PointerEvent _event;
    Ref<SceneObject> _clickHandler;
    std::vector<Ref<SceneObject>> _entered, _chain;  // what is under the pointer, with all ancestors
    Ref<SceneObject> _overCollider, _pressedCollider;
    Ref<ITextInput> _textInput;

    // What the pointer may meet, as of a version of the tree.
    std::uint64_t _treeVersion = 0;
    std::vector<Engine::Camera*> _cameras, _camerasByDepth;
    std::vector<Collider*> _colliders;
    std::vector<class Canvas*> _canvases;
};

}  // namespace Engine
