#pragma once

#include "async/executors/Routine.h"
#include "guild/chat/GuildChatDataManager.h"
#include "ui/shell/LoadingOverlayView.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class Button;
class InputField;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

class SwipeFunction;

// The room of a guild: its talk, and a line to write in.
class GuildChatroomView final : public UIPanel {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    Tessel::Routine Enter();
    Tessel::Routine Leave();

    // Shows them, and those that come. They outlive the view, or the next call.
    void Initialize(const GuildChatDataManager& messages);
    void ClearInput();
    // Begins with this text, and writes there what isn't sent yet. It outlives the room.
    void Keep(std::string& draft);
    void EnableInput() { SetInput(true); }
    void DisableInput() { SetInput(false); }
    void ShowLoadingIconMid() { _loadingIcon->Show(); }
    void HideLoadingIconMid() { _loadingIcon->Hide(); }

    Engine::Signal<std::string, bool> OnPortraitClicked;  // whose, and whether he belongs to the guild
    Engine::Signal<const std::string&> OnSendMessageBtnClicked;

private:
    static constexpr int MAX_LENGTH_IN_EACH_MESSAGE = 60;  // columns

    void SetInput(bool enabled);
    void LimitInput(const std::string& text);

    Engine::Ref<Engine::Button> _guildSendMessageBtn;
    Engine::Ref<Engine::InputField> _inputField;
    Engine::Ref<SwipeFunction> _swipeFunction;
    Engine::Ref<LoadingOverlayView> _loadingIcon;
};

}  // namespace Tavrin::Omber::GUI::Guild
