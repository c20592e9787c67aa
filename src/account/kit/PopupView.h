#pragma once

#include <string>

#include "account/kit/KitPanel.h"
#include "engine/core/Error.h"

namespace Engine {
class Label;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::TavrinPass {

// Terms of the account's texts begin with this.
inline constexpr std::string_view kTerms = "TavrinPass/";

class IPopupView {
public:
    virtual ~IPopupView() = default;
    // Codes of a heading and a text. Ends when the player has read them.
    virtual Tessel::Routine Show(std::string title, std::string content) = 0;
};

// Why something didn't work.
Tessel::Routine FailPopup(IPopupView& popup, const Engine::ErrorPtr& error);

class PopupView final : public KitPopup, public IPopupView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // A content that nobody has written a text for is shown as an unknown error.
    Tessel::Routine Show(std::string title, std::string content) override;

private:
    Engine::Ref<Engine::LocalizedText> _title, _content;
};

class ILogOutPopupView {
public:
    virtual ~ILogOutPopupView() = default;
    virtual Tessel::Routine Show() = 0;
    // Whether the player has said yes.
    virtual bool Result() const = 0;
};

class LogOutPopupView final : public KitPopup, public ILogOutPopupView {
public:
    Tessel::Routine Show() override { return Ask(); }
    bool Result() const override { return IsConfirmed(); }
};

class ISidPopupView {
public:
    virtual ~ISidPopupView() = default;
    virtual Tessel::Routine Show(std::string sid) = 0;
    virtual bool Result() const = 0;
};

// Repeats the social id that is about to be chosen for good.
class SidPopupView final : public KitPopup, public ISidPopupView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine Show(std::string sid) override;
    bool Result() const override { return IsConfirmed(); }

private:
    Engine::Ref<Engine::Label> _playerSid;
};

}  // namespace Tavrin::TavrinPass
