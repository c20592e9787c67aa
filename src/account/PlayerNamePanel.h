#pragma once

#include <string>

#include "account/ChoiceWindow.h"
#include "engine/ui/Label.h"
#include "ui/shell/PanelContents.h"

class CheckPanel;
namespace Engine {
class InputField;
class Label;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// Repeats the name that the player is about to take.
class PlayerNameConfirmContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_playerName", _playerName); }
    void SetPlayerName(const std::string& name);

private:
    Engine::Ref<Engine::Label> _playerName;
};

class IPlayerNameView : public IChoiceView {
public:
    // Whether the player agrees.
    virtual Tessel::Routine ShowConfirmDialog(std::string newPlayerName, CheckPanel& checkPanelSmall,
                                              Tessel::IReturn<bool>& ret) = 0;
    virtual Tessel::Routine Enter(std::string defaultName, bool hideCancelButton) = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void ShowEmptyNameError() = 0;
    virtual void ShowNameTooLongError() = 0;
    virtual void ShowInvalidNameError() = 0;
    virtual void HideError() = 0;

    Engine::Signal<const std::string&> OnChangeName;
};

// A field for the player's name. Emoji can't be written there.
class PlayerNamePanel final : public ChoiceWindow<IPlayerNameView> {
public:
    static constexpr const char* NAME_TOO_LONG_ERROR_KEY = "Metagame/playerName_too_long_error";
    static constexpr const char* EMPTY_NAME_ERROR_KEY = "Metagame/playerName_empty_error";
    static constexpr const char* INVALID_NAME_KEY = "Metagame/profile_name_invalid";

    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine ShowConfirmDialog(std::string newPlayerName, CheckPanel& checkPanelSmall,
                                      Tessel::IReturn<bool>& ret) override;
    Tessel::Routine Enter(std::string defaultName, bool hideCancelButton) override;
    Tessel::Routine Leave() override { return LeaveScreen(); }
    void ShowEmptyNameError() override { ShowError(EMPTY_NAME_ERROR_KEY); }
    void ShowNameTooLongError() override { ShowError(NAME_TOO_LONG_ERROR_KEY); }
    void ShowInvalidNameError() override { ShowError(INVALID_NAME_KEY); }
    void HideError() override;

    void OnEndEditName(const std::string& name) { OnChangeName.Raise(name); }

private:
    void ShowError(const char* term);

    Engine::Ref<PlayerNameConfirmContent> _confirmContent;
    Engine::Ref<Engine::InputField> _playerNameText;
    Engine::Ref<Engine::SceneObject> _cancelButton, _confirmButton, _confirmButtonCentered, _errorTextGO;
    Engine::Ref<Engine::LocalizedText> _errorLocalize;
};

}  // namespace Tavrin::Omber::GUI
