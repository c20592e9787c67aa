#pragma once

#include "guild/members/GuildMemberListPresenter.h"
#include "ui/shell/PanelContents.h"

class TabElement;
namespace Engine {
class InputField;
}

namespace Tavrin::Omber::GUI::Guild {

class PureTextPopupInvoker;

class GuildMemberElementView final : public GuildPersonElementView {
public:
    static constexpr int DESCRIPTION_MAX_LENGTH = 72;  // columns

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        GuildPersonElementView::Methods(m);
        m("SetMessage", &GuildMemberElementView::SetMessage);
    }

    void SetData(Dunmore::IAssetSession& assetSession, const GuildMemberViewData& data);

    // For its button.
    void SetMessage() { OnSetMessageBtnClicked.Raise(); }

    Engine::Signal<> OnSetMessageBtnClicked;

private:
    Engine::Ref<Engine::Label> _description;
    Engine::Ref<Engine::SceneObject> _defaultDescription, _setMessageBtn, _way;
    Engine::Ref<AuthorityDecoratorSwitcher> _decoratorSwitcher;
};

// Where the player writes about himself. Emoji can't be written there.
class SetMessagesContent final : public PanelContent {
public:
    static constexpr int MAX_TEXT_LENGTH = 72;  // columns

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    const std::string& messages() const;
    // Begins with this text, and writes there whatever is typed. It outlives the page.
    void Keep(std::string& text);

private:
    Engine::Ref<Engine::InputField> _inputField;
};

class GuildMemberListPanel final : public Engine::Component, public PagePart, public IGuildMemberListView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    void SetActive(bool isActive) override;
    void SetCount(int count, int maxCount) override;
    Tessel::MonadPtr<std::optional<std::string>> DisplayEnterMessagePanel() override;
    Tessel::Routine DisplayDeputyLeaderNumExceedPanel() override;
    SetMessagesContent& Summary() { return *_setMessageContent; }

    IGuildChangePageView& Pages() override { return *_list; }
    Tessel::Routine AddElement(GuildMemberViewData data) override;
    Tessel::Routine RemoveElement(int index) override { return _list->RemoveEntry(index); }
    Tessel::Routine ClearElements() override { return _list->ClearEntry(); }

private:
    Engine::Ref<TabElement> _tab;
    Engine::Ref<Engine::SceneObject> _body;
    Engine::Ref<GuildAnimateChangePageView> _list;
    Engine::Ref<SetMessagesContent> _setMessageContent;
    Engine::Ref<PureTextPopupInvoker> _pureTextPopupInvoker;
    std::array<Engine::Ref<Engine::LocalizedText>, 2> _tabNames;  // open, and closed
    std::string _count;                                           // "24/30", once it is known
};

}  // namespace Tavrin::Omber::GUI::Guild
