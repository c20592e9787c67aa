#include "metagame/home/MailboxPanel.h"

#include "metagame/home/MailInformContent.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/LongList.h"
#include "ui/shell/TabControl.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Engine::SceneObject;
using Tessel::Routine;

namespace {

// Keeps somebody on another canvas, in the same place, for as long as this lives.
class Lifted {
public:
    Lifted(SceneObject* who, SceneObject* canvas) : _who(who) {
        if (!who || !canvas) return;
        _home = who->Parent();
        _index = who->SiblingIndex();
        who->SetParent(canvas);
    }
    Lifted(const Lifted&) = delete;
    Lifted& operator=(const Lifted&) = delete;
    ~Lifted() {
        if (!_who || _index < 0) return;
        if (_home) {
            _who->SetParent(_home.Get());
            _who->SetSiblingIndex(_index);
        } else {
            Engine::Destroy(_who.Get());  // the page has gone
        }
    }

private:
    Engine::Ref<SceneObject> _who, _home;
    int _index = -1;
};

}  // namespace

void MailboxPanel::SubPanel::Fields(Engine::FieldVisitor& v) {
    v("object", object);
    v("empty", empty);
    v("list", list);
}

void MailboxPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_scenery", _scenery);
    v("_tabs", _tabs);
    v("_unread", _unread);
    v("_read", _read);
    v("_contentWithItem", _contentWithItem);
    v("_contentWithoutItem", _contentWithoutItem);
    v("_treasurePopupPanelGenerator", _treasurePopupPanelGenerator);
    v("_levelUp", _levelUp);
}

void MailboxPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _tabs->Initialize();
    _tabs->OnSelected.Connect(Owned(), [this](int index) { ChangeSubPanel(index, true); });
}

Routine MailboxPanel::Enter() {
    ChangeSubPanel(Unread, false);
    Services().audio.PlayGameAudio("mail_pop");
    return EnterScreen([this] { OnLeave.Raise(); });
}

Routine MailboxPanel::Leave() {
    Services().audio.PlayGameAudio("cancel");
    return LeaveScreen();
}

void MailboxPanel::ChangeSubPanel(int index, bool playAudio) {
    _tabs->Select(index);
    _unread.object->SetActive(index == Unread);
    _read.object->SetActive(index == Read);
    if (playAudio) Services().audio.PlayGameAudio("mail_mode");
}

// ---- The letters ---------------------------------------------------------------------------------------------------

void MailboxPanel::DisplayEmails(std::vector<MailElementViewData> mails) {
    _unread.mails.clear();
    _read.mails.clear();
    for (MailElementViewData& mail : mails) (mail.isUnread ? _unread : _read).mails.push_back(std::move(mail));
    _unread.Show(*this);
    _read.Show(*this);
}

void MailboxPanel::SubPanel::Show(MailboxPanel& page) {
    empty->SetActive(mails.empty());
    list->Show(
        mails.size(),
        [this, &page](SceneObject& row, std::size_t index) {
            row.Get<MailElement>()->DisplayMail(mails[index], page.Services().assets);
        },
        [this, &page](std::size_t index) { page.OnReadingMail.Raise(mails[index].id); });
}

Routine MailboxPanel::ReadMail(MailElementViewData mail) {
    const bool hasItem = mail.attachmentType != "none";
    MailInformContent& content = hasItem ? *_contentWithItem : *_contentWithoutItem;
    content.SetTitle(mail.title);
    content.SetContent(mail.content);
    if (mail.attachmentCount > 0) {
        content.ShowItemWithIconKey(Services().assets, mail.iconKey, mail.attachmentCount);
    }
    if (!mail.isUnread || mail.attachmentCount < 1) content.SetIsReadBefore();

    // Whose letters they are stays in the light while one is read.
    constexpr float kVeilGoes = 0.2f;
    const CommonDialogs& dialogs = *Services().dialogs;
    const Lifted lifted(_scenery->FindChild("Mailbox/Letterbox"), dialogs.hintPanel->Object().Parent());
    co_yield dialogs.informPanel->Show(&content, mail.isUnread && hasItem ? collectButtonTermKey : "");
    co_yield UIPanelExtensions::SleepDeltaTimer(kVeilGoes);
}

Routine MailboxPanel::DisplayTreasureContent(ItemPack items) {
    return _treasurePopupPanelGenerator->DisplayTreasureContent(std::move(items));
}

Routine MailboxPanel::ShowLevelUp(int levelOriginal, int levelAfter) {
    return _levelUp->ShowLevelUp(levelOriginal, levelAfter);
}

}  // namespace Tavrin::Omber::GUI
