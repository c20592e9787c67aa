#pragma once

#include <memory>
#include <string>
#include <vector>

#include "async/monads/Monad.h"
#include "engine/core/Clock.h"
#include "engine/core/Referable.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/TabPage.h"
#include "ui/shell/TopMenuPages.h"

namespace Tavrin::Omber {
class GashaponSelectInfo;
}

namespace Tavrin::Omber::GUI {

class IFunctionalView;

class ISummonPageView {
public:
    virtual ~ISummonPageView() = default;
    virtual Tessel::Routine Enter(std::string tag, int oneRollPrice, int tenRollPrice) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;
    virtual Tessel::Routine CreateBannerList(std::vector<std::string> bannerKeys, int initialIndex) = 0;
    virtual Tessel::Routine ShowLargeImage(std::string backgroundKey, Engine::Ticks endTime, bool isLocked) = 0;
    // Whether the player wants it at this price.
    virtual Tessel::MonadPtr<bool> ConfirmRolling(RollType type, int oneRollPrice, int tenRollPrice) = 0;
    virtual Tessel::Routine DisplayInsufficientContent() = 0;
    // A pack may be called from as often as one likes, or only so many times.
    virtual void ActiveNormalMode() = 0;
    virtual void ActiveLimitedMode(bool isLimited) = 0;

    Engine::Signal<int> OnSelectPack;
    Engine::Signal<RollType> OnClickRoll;
};

// The page where the player chooses a pack, and pays to have one hero or ten called.
class SummonPagePresenter final : public TabPage<ISummonPagePresenter>, public Engine::Referable {
public:
    // All outlive it.
    SummonPagePresenter(ISummonPageView& view, IFunctionalView& functionalView, const PageServices& services,
                        SummonModel& model, GashaponSelectInfo& packs);

    void SetSelectedPackId(const std::string& packId) override;
    // The next roll is the first one, which costs nothing and isn't asked about.
    void SupressRollConfirmationOnce() { _isDoingTutorialRoll = true; }

    Engine::Signal<> OnEnterEnded, OnLeaveStarted;

protected:
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;

private:
    void RefreshSummonTip();
    Tessel::Routine ShowCurrentPack();
    void OnClickRoll(RollType type);
    Tessel::Routine Roll(RollType type);

    ISummonPageView& _view;
    IFunctionalView& _functionalView;
    const PageServices& _services;
    SummonModel& _model;
    GashaponSelectInfo& _packs;
    Engine::Connections _connections;
    bool _isDoingTutorialRoll = false;
    const std::shared_ptr<bool> _isRolling = std::make_shared<bool>(false);  // from the touch on; a roll may end last
};

}  // namespace Tavrin::Omber::GUI
