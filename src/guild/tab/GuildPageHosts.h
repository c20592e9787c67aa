#pragma once

#include "guild/GuildPresenters.h"
#include "guild/common/GuildPageHost.h"

namespace Tavrin::Omber::GUI::Guild {

class GuildEnrollmentPresenter;
class GuildJoinedHomePresenter;

// Home: the guild's own, or the guilds that one can choose from.
class GuildHomePresenter final : public GuildPageHost<> {
public:
    // `lastEnrolled` is whether the last visit was a member's. It outlives this.
    GuildHomePresenter(const std::shared_ptr<IGuildModel>& model, IWarningView& warningView,
                       ILoadingOverlayView& loadingIcon, GuildJoinedHomePresenter& joinedHome,
                       GuildEnrollmentPresenter& enrollment, bool& lastEnrolled)
        : GuildPageHost(model, warningView, &loadingIcon),
          _guildJoinedHomePresenter(joinedHome),
          _guildEnrollmentPresenter(enrollment),
          _lastEnrolled(lastEnrolled) {}

private:
    Tessel::MonadPtr<bool> Check() override;
    Gyre::Routine RunPage(bool enrolled, Tessel::IReturn<Gyre::Block>& ret) override;
    void InterruptPage() override;

    GuildJoinedHomePresenter& _guildJoinedHomePresenter;
    GuildEnrollmentPresenter& _guildEnrollmentPresenter;
    bool& _lastEnrolled;
};

class GuildTeamPresenter final : public GuildPageHost<> {
public:
    GuildTeamPresenter(const std::shared_ptr<IGuildModel>& model, IWarningView& warningView,
                       ILoadingOverlayView& loadingIcon, IGuildJoinedTeamPresenter& team)
        : GuildPageHost(model, warningView, &loadingIcon), _guildJoinedTeamPresenter(team) {}

private:
    Tessel::MonadPtr<bool> Check() override;
    Gyre::Routine RunPage(bool, Tessel::IReturn<Gyre::Block>& ret) override {
        return _guildJoinedTeamPresenter.Run(ret);
    }
    void InterruptPage() override { _guildJoinedTeamPresenter.Interrupt(); }

    IGuildJoinedTeamPresenter& _guildJoinedTeamPresenter;
};

}  // namespace Tavrin::Omber::GUI::Guild
