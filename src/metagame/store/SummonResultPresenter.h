#pragma once

#include <optional>
#include <string>
#include <vector>

#include "async/intents/Intent.h"
#include "battle/model/core/StoneType.h"
#include "data/backend/SummonCalls.h"
#include "data/player/SummonModel.h"
#include "engine/core/Signal.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber {
class GashaponSelectInfo;
struct HeroData;
struct ItemData;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::GUI {

struct PageServices;

// One who was called, as his stone shows him.
struct SummonElementViewData {
    std::string HeroNameKey, ItemId;
    std::string TotemKey, HeadImageKey, SplashImageKey, SplashOffsetKey;
    int Quantity = 0;       // of keepsakes, when he was there already
    int EffectiveRank = 0;  // 2 to 5, or 0 for an odd number of keepsakes
    bool IsNewOrUpgradeHero = false;
};

// The same in the list of all who came.
struct SummonBannerViewData {
    std::string BannerNamekey, BannerImageKey, ItemImageKey, ItemNameKey;
    BattleModel::StoneType Type = BattleModel::StoneType::None;
    int Quantity = 0, EffectiveRank = 0;
    bool IsNewOrUpgradeHero = false;
    int RankBefore = 0, RankAfter = 0, ReturnedItemCount = 0;  // of one who has risen
};

class ISummonAnimationView {
public:
    virtual ~ISummonAnimationView() = default;
    // Until everybody was seen, or the player has seen enough.
    virtual Tessel::Routine Display(std::vector<SummonElementViewData> elements) = 0;
};

class ISummonSummaryView {
public:
    virtual ~ISummonSummaryView() = default;

    Engine::Signal<> OnRollAgainButtonClicked, OnAbortButtonClicked;

    // Who has come himself, and how many keepsakes the others left.
    virtual void ShowDetailInformation() = 0;
    virtual void HideDetailInformation() = 0;
    virtual Tessel::Routine Enter(std::vector<SummonBannerViewData> banners) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;
    // Whether the player wants it at this price.
    virtual Tessel::MonadPtr<bool> ShowConfirmDialog(RollType type, int oneRollPrice, int tenRollPrice) = 0;
};

// Shows who has come: first one by one, then all together. From there the player calls again, or goes back.
class SummonResultPresenter {
public:
    // All outlive it.
    SummonResultPresenter(ISummonAnimationView& animation, ISummonSummaryView& summary, const PageServices& services,
                          SummonModel& model, GashaponSelectInfo& packs, Gyre::Intent abort);

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

    Engine::Signal<> OnEnterEnded, OnLeaveStarted;

private:
    // What the tables say of an outcome; they may not know it.
    struct Known {
        const Backend::GashaponOutcome& outcome;
        const ItemData& item;
        const HeroData& hero;
        int rank;
    };

    std::vector<Known> KnownOutcomes() const;
    int RankOf(const Backend::GashaponOutcome& outcome) const;
    int MineralsFor(int rank) const;
    std::vector<SummonElementViewData> Elements() const;
    std::vector<SummonBannerViewData> Banners() const;

    Tessel::Routine ShowSummary();
    Tessel::Routine RollAgain();
    void LeaveTo(Gyre::Intent intent, std::string tag);
    void ToggleDetailInformation();

    ISummonAnimationView& _animation;
    ISummonSummaryView& _summary;
    const PageServices& _services;
    SummonModel& _model;
    GashaponSelectInfo& _packs;
    const Gyre::Intent _abortIntent;

    PageQueue _queue;
    std::optional<Gyre::Intent> _leaveIntent;  // none: somebody else has come
    std::string _leaveTag;
    bool _isShowingDetailInformation = false;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
