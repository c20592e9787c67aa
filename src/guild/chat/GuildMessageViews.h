#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "guild/chat/GuildChatData.h"
#include "guild/chat/TextSizePredict.h"
#include "guild/common/ScrollListView.h"
#include "ui/common/ImageSlot.h"

namespace Engine {
class Button;
class CanvasGroup;
class Label;
class LocalizedParams;
class LocalizedText;
}  // namespace Engine

// The rows of a guild's room, as they are seen. They come from pools: each shows nothing of what it has shown before.
namespace Tavrin::Omber::GUI::Guild {

class AuthorityDecoratorSwitcher;
class MessageBubbleSizeUpdater;

class GuildMessageView : public Engine::Component, public IVisualizeObject {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Show() override;
    void Hide() override;

    virtual void SetData(const GuildChatMsgData& row, Dunmore::IAssetSession& assets) = 0;
    float Height() const;

    Engine::Signal<std::string, bool> OnPortraitClicked;  // whose, and whether he belongs to the guild
    Engine::Signal<> OnLocalizeChanged;                   // the row has another height

protected:
    // The row grows with its text. Without one there is no bubble.
    void SetMessage(const std::string& text, const TextSizePredict& size, float spacing);

    Engine::Ref<Engine::Label> _message;

private:
    Engine::Ref<Engine::CanvasGroup> _content;
    Engine::Ref<Engine::SceneObject> _bubble;
    Engine::Ref<MessageBubbleSizeUpdater> _bubbleUpdater;
};

class GuildOtherMessageView : public GuildMessageView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void SetData(const GuildChatMsgData& row, Dunmore::IAssetSession& assets) override;

private:
    static constexpr int MAX_NAME_CHAR_LENGTH = 16;

    void SwitchDecorator(std::optional<Authority> authority);

    Engine::Ref<Engine::Button> _personalIconButton;
    ImageSlot _personalIcon;
    Engine::Ref<AuthorityDecoratorSwitcher> _authority;
    Engine::Ref<Engine::Label> _name;
    Engine::Color _nameColor, _rankedNameColor;
    std::string _playerId;
    bool _isGuildMember = false;
};

class GuildSelfMessageView : public GuildMessageView {
public:
    void SetData(const GuildChatMsgData& row, Dunmore::IAssetSession& assets) override;
};

class GuildSystemMessageView : public GuildMessageView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void SetData(const GuildChatMsgData& row, Dunmore::IAssetSession& assets) override;

private:
    void ShowTranslation();

    Engine::Ref<Engine::LocalizedText> _messageLoc;
    Engine::Ref<Engine::LocalizedParams> _messgeLocParamMgr;
};

}  // namespace Tavrin::Omber::GUI::Guild
