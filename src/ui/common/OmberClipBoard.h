#pragma once

#include <string>

#include "engine/core/Desktop.h"

namespace Tavrin::Omber {

class IGuildClipboard {
public:
    virtual ~IGuildClipboard() = default;
    virtual void SetText(const std::string& text) = 0;
};

// Lets the player copy a text, such as the id of an account: `Part<OmberClipBoard>()`.
class OmberClipBoard final : public Engine::AppPart, public IGuildClipboard {
public:
    explicit OmberClipBoard(Engine::App& app) : _board(app.Part<Engine::Clipboard>()) {}
    void SetText(const std::string& text) override { _board.SetText(text); }

private:
    Engine::Clipboard& _board;
};

}  // namespace Tavrin::Omber
