#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "async/intents/Intent.h"
#include "guild/GuildPresenters.h"
#include "guild/common/GuildPageHost.h"
#include "guild/model/GuildModelParams.h"
#include "metagame/store/ShelfClock.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

class RunLoopState;

// A place in the market, as the player sees it.
struct GuildStoreItemViewData {
    std::string IconKey;  // empty: a thing that nobody knows
    int Price = 0;        // in medals
    int Count = 0, Rank = 0;
    int AvailableLevel = 1;  // of the guild
    bool InStock = false, Available = false;

    bool IsFreeItem() const { return Price == 0; }  // the tab's red dot asks for the first place instead
};

class IGuildStoreView {
public:
    virtual ~IGuildStoreView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;

    Engine::Signal<int> OnCommodityButtonClick;  // its place

    virtual void UpdateItemStore(const std::vector<GuildStoreItemViewData>& items) = 0;
    virtual void UpdateStoreSchedule(std::string schedule) = 0;
    virtual void SetGuildMedal(int medal) = 0;

    virtual Tessel::Routine DisplayCheckBuyContent(int place, int price, std::string nameKey, std::string descKey,
                                                   Tessel::IReturn<bool>& yes) = 0;
    virtual Tessel::Routine DisplayBuyConfirmContent(std::string nameKey) = 0;
    virtual Tessel::Routine DisplayTreasureContent(ItemPack items) = 0;
    virtual Tessel::Routine DisplayGuildStoreCommodityExpiredContent() = 0;
    virtual Tessel::Routine DisplayGuildStoreInSufficientMedalContent() = 0;
};

// The guild's market, where medals buy things. It is filled anew by the server.
class GuildStorePresenter final : public GuildPageHost<IGuildStorePresenter> {
public:
    using OpenView = std::function<std::shared_ptr<IGuildStoreView>()>;

    // All outlive it. The icon is a small one, for as long as the shelf is read; there may be none.
    GuildStorePresenter(OpenView openView, const PageServices& services, const GuildModelParams& guild,
                        Engine::Ref<ILoadingOverlayView> loadingIconCorner = nullptr);
    ~GuildStorePresenter() override;

private:
    struct Visit;
    using VisitPtr = std::shared_ptr<Visit>;

    Tessel::MonadPtr<bool> Check() override;
    Gyre::Routine RunPage(bool enrolled, Tessel::IReturn<Gyre::Block>& ret) override;
    void InterruptPage() override;

    Gyre::Intent UpdateDataState(VisitPtr visit, bool enterView);
    Gyre::Intent UserInteractionState(VisitPtr visit);
    Gyre::Intent PurchaseState(VisitPtr visit, int place);
    Gyre::Intent LeaveState(VisitPtr visit, Engine::ErrorPtr exception = nullptr);

    Tessel::Routine LoadShelf(VisitPtr visit);
    void WatchShelf(const VisitPtr& visit, RunLoopState& state);
    void ShowShelf(Visit& visit, const GuildStoreData& store);
    Tessel::Routine Buy(const GuildItemData& item, const Visit& visit);

    const OpenView _openView;
    const PageServices& _services;
    const GuildModelParams& _guild;
    const Engine::Ref<ILoadingOverlayView> _loadingIconCorner;
    VisitPtr _visit;  // none between two
};

}  // namespace Tavrin::Omber::GUI::Guild
