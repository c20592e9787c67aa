#pragma once

#include <functional>

#include "async/intents/Intent.h"
#include "guild/common/GuildUtility.h"
#include "guild/model/GuildModelParams.h"

namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}
namespace Tavrin::Omber::GUI {
class ILoadingOverlayView;
}

namespace Tavrin::Omber::GUI::Guild {

// What a guild saves, and pays with.
struct GuildResource {
    int Coin = 0, Ring = 0, Mission = 0;

    static GuildResource Of(const GuildData& guild) { return {guild.Coin, guild.Ring, guild.CompleteMissionsCount}; }
};

struct GuildUpgradeViewData {
    static constexpr int HIGHEST_LEVEL = 10;  // whatever the table has

    int GuildNextLevel = 0;  // also that of the new missions
    int CurrentMemberCount = 0;
    int MaintenanceCoin = 0, MaintenanceRing = 0;  // a day, from then on
    GuildResource NecessaryResources, CurrentResources;

    static GuildUpgradeViewData FromModelData(const GuildUtility::GuildLevels& levels, const GuildData& guild);

    // Something has to be left.
    bool HasEnoughCoin() const { return CurrentResources.Coin > NecessaryResources.Coin; }
    bool HasEnoughRing() const { return CurrentResources.Ring > NecessaryResources.Ring; }
    bool HasEnoughMission() const { return CurrentResources.Mission > NecessaryResources.Mission; }
    bool HasEnough() const { return HasEnoughCoin() && HasEnoughRing() && HasEnoughMission(); }
};

class IGuildUpgradePopupView {
public:
    virtual ~IGuildUpgradePopupView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual Tessel::Routine DisplayUpgradeSuccessfullyPanel() = 0;
    virtual void SetData(const GuildUpgradeViewData& data) = 0;

    Engine::Signal<> OnUpgradeBtnClicked, OnExitBtnClicked;
};

// What the guild's next level takes and brings; and the way there, once. The server decides.
class GuildUpgradePanelPresenter {
public:
    // All outlive it.
    struct Parts {
        std::function<std::shared_ptr<IGuildUpgradePopupView>()> openView;
        const GuildModelParams& guild;
        const GuildUtility::GuildLevels& levels;
        IWarningView& warningView;
        Common::IBackButtonRegister& backButton;
        Engine::Ref<ILoadingOverlayView> loadingIcon = {};  // may be none
    };
    explicit GuildUpgradePanelPresenter(Parts parts) : _parts(std::move(parts)) {}

    // Until it is closed. A failure was shown.
    Tessel::MonadPtr<Tessel::None> Run();

private:
    struct Context;
    using SharedContext = std::shared_ptr<Context>;

    Tessel::Routine RunOnce();
    Tessel::Routine UpdateData(SharedContext context);
    Tessel::MonadPtr<bool> Upgrade();
    Gyre::Intent InitialState(SharedContext context);
    Gyre::Intent UserInteractionState(SharedContext context);
    Gyre::Intent OperationState(SharedContext context);
    Gyre::Intent LeaveState(SharedContext context, Engine::ErrorPtr error);

    const Parts _parts;
};

}  // namespace Tavrin::Omber::GUI::Guild
