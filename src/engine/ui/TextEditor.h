#pragma once

#include <memory>
#include <string>

#include "engine/ui/InputField.h"

namespace Engine {

// The device's own way of writing a text. Here it is a line over everything on the screen: Return ends it, Escape
// cancels. It closes when it is let go of.
class TextEditor {
public:
    static bool Supported() { return true; }

    explicit TextEditor(std::string text, bool manyLines = false);
    TextEditor(const TextEditor&) = delete;
    TextEditor& operator=(const TextEditor&) = delete;
    ~TextEditor() { Close(); }

    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    // The player has finished, or given up.
    bool IsDone() const { return _isDone; }
    bool WasCancelled() const { return _wasCancelled; }

private:
    void Close();

    std::string _text;
    bool _isDone = false, _wasCancelled = false;
    Ref<SceneObject> _root;
    Ref<InputField> _field;
    Connections _connections;
};

}  // namespace Engine
