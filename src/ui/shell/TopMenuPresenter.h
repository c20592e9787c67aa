#pragma once

#include <functional>
#include <memory>
#include <string>

#include "async/executors/Coroutine.h"
#include "async/intents/Intent.h"
#include "engine/core/Referable.h"
#include "ui/shell/TabSwitcher.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::GUI {

class IFunctionalView;
class IHeroPagePresenter;
class IMainPagePresenter;
class IPlayerInfoPresenter;
class IPublisherFloat;
class IStorePresenter;
class ISummonPagePresenter;
class ITipPresenter;
class Preemptable;

class ITopMenuView {
public:
    virtual ~ITopMenuView() = default;
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;
};

class TopMenuPanel final : public UIPanel, public ITopMenuView {
public:
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;
};

// Each call makes a new way to the hero whom the player has chosen.
using MakeHeroInformationIntent = std::function<Gyre::Intent()>;

// All that the top menu leads to. It outlives the menu.
struct TopMenuParts {
    ITopMenuView& view;
    IFunctionalView& functionalView;
    IPlayerInfoPresenter& playerInfoPresenter;
    const ITipPresenter& tipPresenter;
    Common::Audio::IAudioManagerPresenter& audioPresenter;
    IPublisherFloat& publisher;

    // The tabs, in their order.
    IMainPagePresenter& mainPresenter;
    IHeroPagePresenter& heroPresenter;
    ITabPresenter& guildPresenter;
    ISummonPagePresenter& summonPagePresenter;
    IStorePresenter& storePresenter;

    Gyre::Intent selectRegionIntent, selectChallengeQuestIntent, selectRollTypeIntent;
    MakeHeroInformationIntent selectHeroIntent;

    // The player's settings; true when the program has to begin anew.
    Tessel::RoutineFunction<Tessel::IReturn<bool>&> playerSetting;
    // The same for the developers' console.
    Tessel::RoutineFunction<Tessel::IReturn<bool>&> resetIntent;
    // Asks for the player's name.
    Tessel::RoutineFunction<> playerName;
};

// The menu: the top bar, and one of five pages. It ends when one of them leads elsewhere, or the player logs out.
class TopMenuPresenter : public Engine::Referable {
public:
    enum Tab { Home, Heroes, Guild, Summon, Store };

    explicit TopMenuPresenter(TopMenuParts parts);
    TopMenuPresenter(const TopMenuPresenter&) = delete;
    TopMenuPresenter& operator=(const TopMenuPresenter&) = delete;

    // The tag names the panel before it. Hands over what follows: the end when the player is to log in anew.
    Tessel::Routine Run(std::string tag, Tessel::IReturn<Gyre::Intent>& ret);
    // Over the page that is open, which waits. Nothing while the menu goes.
    void ShowPlayerNamePanel() {
        Preempt([this] { return AskForName(); });
    }
    void ShowDebugConsole() {
        Preempt([this] { return Show(_parts.resetIntent); });
    }

private:
    void ListenToPages();
    void ShowTips();
    Tessel::Routine RunTopBar();
    Tessel::Routine Enter(std::string tag);
    Tessel::Routine AskForName();
    // A page that may end with the wish to begin anew.
    Tessel::Routine Show(Tessel::RoutineFunction<Tessel::IReturn<bool>&> page);
    void Preempt(const Gyre::Block& work);
    void LeaveTo(Gyre::Intent intent, const std::string& tag);
    void End();

    const TopMenuParts _parts;
    TabSwitcher _switcher;
    Gyre::Intent _leaveIntent = Gyre::IntentTool::End();
    std::string _leaveTag;
    std::shared_ptr<Preemptable> _preemptable;  // of the present run
    std::weak_ptr<Tessel::Coroutine> _onTop;    // what the open page waits for
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
