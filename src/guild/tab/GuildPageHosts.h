#pragma once

#include "guild/GuildPresenters.h"
#include "guild/model/IGuildModel.h"
#include "ui/shell/ILoadingOverlayView.h"

namespace Tavrin::Omber::GUI {
class IWarningView;
}

namespace Tavrin::Omber::GUI::Guild {

class GuildEnrollmentPresenter;
class GuildJoinedHomePresenter;

// Base of the guild's pages that first ask whether the player still belongs where they lead. Whoever doesn't fails with
// DO_NOT_HAVE_GUILD or ALREADY_HAVE_GUILD.
class GuildPageHost : public ITabPresenter {
public:
    Gyre::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) final;
    void Interrupt(std::string tag) final;

protected:
    // All outlive it.
    GuildPageHost(const std::shared_ptr<IGuildModel>& model, IWarningView& warningView,
                  ILoadingOverlayView& loadingIcon)
        : _model(model), _warningView(warningView), _loadingIcon(&loadingIcon) {}

    virtual Tessel::MonadPtr<bool> Check() = 0;
    virtual Gyre::Routine RunPage(bool enrolled, Tessel::IReturn<Gyre::Block>& ret) = 0;
    virtual void InterruptPage() = 0;

    const std::shared_ptr<IGuildModel>& _model;
    IWarningView& _warningView;

private:
    Engine::Ref<ILoadingOverlayView> _loadingIcon;
    bool _isInterrupted = false;
};

// Home: the guild's own, or the guilds that one can choose from.
class GuildHomePresenter final : public GuildPageHost {
public:
    // `lastEnrolled` is whether the last visit was a member's. It outlives this.
    GuildHomePresenter(const std::shared_ptr<IGuildModel>& model, IWarningView& warningView,
                       ILoadingOverlayView& loadingIcon, GuildJoinedHomePresenter& joinedHome,
                       GuildEnrollmentPresenter& enrollment, bool& lastEnrolled)
        : GuildPageHost(model, warningView, loadingIcon),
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

class GuildTeamPresenter final : public GuildPageHost {
public:
    GuildTeamPresenter(const std::shared_ptr<IGuildModel>& model, IWarningView& warningView,
                       ILoadingOverlayView& loadingIcon, IGuildJoinedTeamPresenter& team)
        : GuildPageHost(model, warningView, loadingIcon), _guildJoinedTeamPresenter(team) {}

private:
    Tessel::MonadPtr<bool> Check() override;
    Gyre::Routine RunPage(bool, Tessel::IReturn<Gyre::Block>& ret) override {
        return _guildJoinedTeamPresenter.Run(ret);
    }
    void InterruptPage() override { _guildJoinedTeamPresenter.Interrupt(); }

    IGuildJoinedTeamPresenter& _guildJoinedTeamPresenter;
};

}  // namespace Tavrin::Omber::GUI::Guild
