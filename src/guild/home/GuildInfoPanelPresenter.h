#pragma once

#include <functional>

#include "guild/common/GuildUtility.h"
#include "guild/common/RunLoopState.h"
#include "guild/home/GuildUpgradePanelPresenter.h"

namespace Tavrin::Omber::GUI::Guild {

struct GuildInfoViewData {
    int GuildLevel = 0;
    bool IsHighestLevel = false;
    int MaintenanceCoin = 0, MaintenanceRing = 0;  // a day
    GuildResource CurrentResources;
    std::string InvitationCode;
    std::string GuildName;
    bool CanLevelUp = false;  // there is enough for it
    bool IsLeader = false;    // may write, and upgrade

    static GuildInfoViewData FromModelData(const GuildUtility::GuildLevels& levels, const GuildData& guild,
                                           GuildPosition position);
};

class IGuildInfoPopupView {
public:
    enum class Board { Announcement, Introduction };

    virtual ~IGuildInfoPopupView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void SetData(const GuildInfoViewData& data) = 0;
    virtual void SetAnnouncement(std::string text) = 0;
    virtual void SetIntroduction(std::string text) = 0;

    Engine::Signal<> OnUpgradeBtnClicked, OnExitBtnClicked;
    Engine::Signal<Board, const std::string&> OnEditFinished;
};

// What is to know about the player's guild. Its leader writes that, and from here gives it more room.
class GuildInfoPanelPresenter {
public:
    // All outlive it.
    struct Parts {
        std::function<std::shared_ptr<IGuildInfoPopupView>()> openView;
        const GuildModelParams& guild;
        GuildUpgradePanelPresenter& upgradePanel;
        const GuildUtility::GuildLevels& levels;
        IWarningView& warningView;
        Common::IBackButtonRegister& backButton;
        Engine::Ref<ILoadingOverlayView> loadingIcon = {};  // may be none
    };
    explicit GuildInfoPanelPresenter(Parts parts) : _parts(std::move(parts)) {}

    // Until it is closed; it doesn't come if its page is interrupted before. A failure was shown.
    Tessel::MonadPtr<Tessel::None> Run(std::shared_ptr<IStateContext> page = std::make_shared<AbstractStateContext>());

    Engine::Signal<const GuildData&> GuildDataChanged;  // whenever it was asked for

private:
    struct Context;
    using SharedContext = std::shared_ptr<Context>;

    Tessel::Routine LoadData(SharedContext context);
    Tessel::Routine Write(SharedContext context, IGuildInfoPopupView::Board board, std::string text);
    Gyre::Intent UserInteractionState(SharedContext context, bool enterView);
    Gyre::Intent UpgradeState(SharedContext context);
    Gyre::Intent LeaveState(SharedContext context, Engine::ErrorPtr error);

    const Parts _parts;
};

}  // namespace Tavrin::Omber::GUI::Guild
