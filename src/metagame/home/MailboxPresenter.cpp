#include "metagame/home/MailboxPresenter.h"

#include <algorithm>

#include "data/backend/Mail.h"
#include "data/design/GameData.h"
#include "engine/text/Dates.h"
#include "engine/text/Localization.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber::GUI {

using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

MailboxPresenter::MailboxPresenter(OpenView openView, const PageServices& services)
    : _openView(std::move(openView)), _services(services) {}

Routine MailboxPresenter::Run(IReturn<None>& ret) {
    const Tessel::Defer close([this] { _view.reset(); });
    _view = _openView();
    _error = nullptr;
    _queue.Open();
    Engine::Connections whileOpen;
    _view->OnReadingMail.Connect(whileOpen, [this](const std::string& id) {
        if (!_queue.IsInterrupted()) _queue.Enqueue([this, id] { return ReadMail(id); });
    });
    _view->OnLeave.Connect(whileOpen, [this] { _queue.Interrupt(); });

    co_yield PopulateMails();
    if (!_error) {
        co_yield _view->Enter();
        co_yield _queue.Serve();
        co_yield _view->Leave();
    }
    if (_error) ret.Fail(_error);
}

Routine MailboxPresenter::RefreshMailStatus(IReturn<None>& retError) {
    const auto request = _services.user.GetMails();
    co_yield request->Do();
    if (request->Error()) {
        retError.Fail(request->Error());
        co_return;
    }
    const Backend::GetMailResult& mails = request->Result().Data;
    _mails.clear();
    for (const auto& [id, mail] : mails.NewMails) _mails.push_back(ViewDataOf(mail, true));
    for (const auto& [id, mail] : mails.ReadMails) _mails.push_back(ViewDataOf(mail, false));
}

bool MailboxPresenter::HasNewMails() const { return std::ranges::any_of(_mails, &MailElementViewData::isUnread); }

MailElementViewData MailboxPresenter::ViewDataOf(const Backend::Mail& mail, bool isUnread) const {
    static const std::string kNoPicture = "mailbox_icon";
    const std::string_view locale = LanguageName::ToCode(Engine::Localization::Current().Language());
    MailElementViewData row{.id = mail.MsgId,
                            .title = mail.GetTitle(locale),
                            .content = mail.GetBody(locale),
                            .isUnread = isUnread,
                            .attachmentType = mail.AttType,
                            .attachmentCount = mail.AttCount,
                            .date = Engine::FromUnixSeconds(mail.Timestamp)};
    if (mail.AttCount < 1) {
        row.iconKey = mail.AttType == "none" ? "none1" : kNoPicture;
    } else if (mail.IsItem()) {
        const ItemData* const item = _services.data.Items.Find(mail.AttType);
        row.iconKey = item ? item->IconKey : kNoPicture;
        row.isTreasure = item && item->Category == ItemCategory::Treasure;
    } else {
        row.iconKey = mail.AttType + "1";
    }
    return row;
}

Routine MailboxPresenter::PopulateMails() {
    const auto refresh = _services.Send(
        [this] { return Tessel::Monad::Do<None>([this](IReturn<None>& ret) { return RefreshMailStatus(ret); }); });
    co_yield refresh->Do();
    if (refresh->Error()) {
        _error = refresh->Error();
    } else {
        _view->DisplayEmails(_mails);
    }
}

Routine MailboxPresenter::ReadMail(std::string mailId) {
    const auto found = std::ranges::find(_mails, mailId, &MailElementViewData::id);
    if (found == _mails.end()) co_return;
    const MailElementViewData mail = *found;
    co_yield _view->ReadMail(mail);
    if (!mail.isUnread) co_return;

    const auto claim =
        ClaimReward(_services, *_view, mail.isTreasure, [this, mailId] { return _services.user.ReadMail({mailId}); });
    co_yield claim->Do();
    if (claim->Error()) {
        _error = claim->Error();
    } else {
        co_yield PopulateMails();
    }
    if (_error && Net::IsSessionOver(*_error)) _queue.Interrupt();
}

}  // namespace Tavrin::Omber::GUI
