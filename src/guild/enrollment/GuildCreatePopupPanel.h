/*
 * A popup that serves as the view of the guild founding presenter. Calls from the presenter arrive
 * through the interface and end at the labels and the button, while button presses go the other
 * way as the interface's signals. The references to its parts are filled through Fields(), so they
 * must be set before any setter is called.
 */
#pragma once

#include "guild/common/PopupPanel.h"
#include "guild/enrollment/GuildCreatePanelPresenter.h"

namespace Engine {
class Button;
class InputField;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

class PureTextPopupInvoker;

class GuildCreatePopupPanel final : public PopupPanel, public IGuildCreatePopupView {
public:
    static constexpr int GUILD_NAME_MAX_LENGTH = 16;  // columns

    void Fields(Engine::FieldVisitor& v) override;
    // The buttons' methods are listed by name, so a renamed string no longer matches whatever
    // refers to the old one.
    static void Methods(Engine::MethodList& m) {
        m("Create", &GuildCreatePopupPanel::Create);
        m("Close", &GuildCreatePopupPanel::Close);
    }
    void OnCreate() override;

    // The qualifier matters here and in Leave(): without it the method would call itself without
    // end.
    Tessel::Routine Enter() override { return PopupPanel::Enter(); }
    Tessel::Routine Leave() override { return PopupPanel::Leave(); }
    void SetCoin(int amount, bool enough) override { ShowCost(*_coin, amount, enough); }
    void SetRing(int amount, bool enough) override { ShowCost(*_ring, amount, enough); }
    void EnableCreateButton() override { SetCreateButton(true); }
    void DisableCreateButton() override { SetCreateButton(false); }
    Tessel::Routine DisplayGuildNameDuplicatedPanel() override;

    // Begins with this name, and writes there whatever is typed. It outlives the popup.
    void Keep(std::string& name);

    // For its buttons.
    void Create();
    void Close() { OnExitButtonClicked.Raise(); }

private:
    static void ShowCost(Engine::Label& text, int amount, bool enough);
    void SetCreateButton(bool enabled);

    Engine::Ref<Engine::Button> _confirmButton;
    Engine::Ref<Engine::InputField> _inputField;
    Engine::Ref<Engine::Label> _coin, _ring;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
};

}  // namespace Tavrin::Omber::GUI::Guild
