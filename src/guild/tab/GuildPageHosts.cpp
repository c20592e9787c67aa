#include "guild/tab/GuildPageHosts.h"

#include "guild/common/GuildUtility.h"
#include "guild/enrollment/GuildEnrollmentPresenter.h"
#include "guild/home/GuildJoinedHomePresenter.h"

namespace Tavrin::Omber::GUI::Guild {

using Gyre::Block;
using Tessel::IReturn;
using Tessel::Routine;

Tessel::MonadPtr<bool> GuildHomePresenter::Check() { return GuildUtility::CheckGuildStatus(_model, _warningView); }

Routine GuildHomePresenter::RunPage(bool enrolled, IReturn<Block>& ret) {
    const bool isNew = enrolled && !_lastEnrolled;
    _lastEnrolled = enrolled;
    return enrolled ? _guildJoinedHomePresenter.Run(isNew, ret) : _guildEnrollmentPresenter.Run(ret);
}

void GuildHomePresenter::InterruptPage() {
    _guildJoinedHomePresenter.Interrupt();
    _guildEnrollmentPresenter.Interrupt();
}

Tessel::MonadPtr<bool> GuildTeamPresenter::Check() {
    return GuildUtility::CheckGuildStatus(true, _model, _warningView);
}

}  // namespace Tavrin::Omber::GUI::Guild
