#pragma once

#include <string>
#include <vector>

#include "metagame/home/ClaimReward.h"
#include "metagame/home/MailElement.h"
#include "ui/shell/ScreenPanel.h"

class TabControl;

namespace Tavrin::Omber::GUI {

class LongList;
class MailInformContent;
class TreasurePopupPanelGenerator;

class IMailboxView : public IRewardView {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void DisplayEmails(std::vector<MailElementViewData> mails) = 0;
    // Until the player has read it.
    virtual Tessel::Routine ReadMail(MailElementViewData mail) = 0;

    Engine::Signal<std::string> OnReadingMail;  // its id
    Engine::Signal<> OnLeave;
};

// The mailbox: what hasn't been read yet under one tab, and what has under the other.
class MailboxPanel final : public ScreenPanel, public IMailboxView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &MailboxPanel::OnBackButton); }
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void DisplayEmails(std::vector<MailElementViewData> mails) override;
    Tessel::Routine ReadMail(MailElementViewData mail) override;
    Tessel::Routine DisplayTreasureContent(ItemPack items) override;
    Tessel::Routine ShowLevelUp(int levelOriginal, int levelAfter) override;

    void OnBackButton() { OnLeave.Raise(); }

private:
    enum Tab { Unread, Read };
    static constexpr const char* collectButtonTermKey = "Metagame/mail_got_button";

    void ChangeSubPanel(int index, bool playAudio);

    Engine::Ref<Engine::SceneObject> _scenery;  // with somebody called "Letterbox", once it is there
    Engine::Ref<TabControl> _tabs;
    struct SubPanel {
        Engine::Ref<Engine::SceneObject> object, empty;
        Engine::Ref<LongList> list;
        std::vector<MailElementViewData> mails;

        void Fields(Engine::FieldVisitor& v);
        void Show(MailboxPanel& page);
    };
    SubPanel _unread, _read;
    Engine::Ref<MailInformContent> _contentWithItem, _contentWithoutItem;
    Engine::Ref<TreasurePopupPanelGenerator> _treasurePopupPanelGenerator;
    Engine::Ref<ShowLevelUpPanel> _levelUp;
};

}  // namespace Tavrin::Omber::GUI
