#pragma once

#include <functional>

#include "async/intents/Intent.h"
#include "guild/GuildPresenters.h"
#include "guild/model/GuildModelParams.h"

namespace Tavrin::Omber::GUI {
class IWarningView;
}

namespace Tavrin::Omber::GUI::Guild {

class GuildInfoPanelPresenter;

// The guild's name, over what it says to itself.
class IGuildHomeView {
public:
    virtual ~IGuildHomeView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void SetGuildName(const std::string& name) = 0;
    virtual void SetInfoTipIconStatus(bool active) = 0;

    Engine::Signal<> OnGuildInfoBtnClicked;
};

// Home of a member: the guild's talk, and from there what is to know about the guild and who speaks.
class GuildJoinedHomePresenter {
public:
    // All outlive it.
    struct Parts {
        std::function<std::shared_ptr<IGuildHomeView>()> openView;
        const GuildModelParams& guild;
        GuildInfoPanelPresenter& infoPanel;
        IGuildChatroomPresenter& chatroom;
        IGuildPersonalInfoPanelPresenter& personalInfoPanel;
        IWarningView& warningView;
    };
    explicit GuildJoinedHomePresenter(Parts parts) : _parts(std::move(parts)) {}

    // With the information first, if wanted. The block that it hands over plays nothing.
    Gyre::Routine Run(bool showInfo, Tessel::IReturn<Gyre::Block>& ret);
    void Interrupt();

    Engine::Signal<const GuildStatusData&> GuildEnteredChanged;

private:
    struct Context;
    using SharedContext = std::shared_ptr<Context>;

    Tessel::Routine RunOnce(bool showInfo, Tessel::IReturn<Tessel::None>& ret);
    Tessel::Routine LoadData(SharedContext context);
    Gyre::Intent UserInteractionState(SharedContext context);
    Gyre::Intent GuildInfoPanelState(SharedContext context);
    Gyre::Intent PersonalInfoPanelState(SharedContext context);

    const Parts _parts;
    SharedContext _context;  // while it runs
    bool _isInterrupted = false;
};

}  // namespace Tavrin::Omber::GUI::Guild
