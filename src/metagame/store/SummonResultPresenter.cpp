#include "metagame/store/SummonResultPresenter.h"

#include <algorithm>
#include <map>

#include "data/design/AssetNameRule.h"
#include "data/design/GameData.h"
#include "engine/core/Log.h"
#include "metagame/store/Rolls.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI {

using Backend::GashaponEffect;
using Backend::GashaponOutcome;
using Gyre::Intent;
using Tessel::Routine;

SummonResultPresenter::SummonResultPresenter(ISummonAnimationView& animation, ISummonSummaryView& summary,
                                             const PageServices& services, SummonModel& model,
                                             GashaponSelectInfo& packs, Intent abort)
    : _animation(animation),
      _summary(summary),
      _services(services),
      _model(model),
      _packs(packs),
      _abortIntent(std::move(abort)) {
    _summary.OnRollAgainButtonClicked.Connect(_connections, [this] { _queue.TryRun([this] { return RollAgain(); }); });
    _summary.OnAbortButtonClicked.Connect(_connections, [this] {
        if (_queue.IsReady()) LeaveTo(_abortIntent, "SummonPagePanel");
    });
}

Routine SummonResultPresenter::Run(Tessel::IReturn<Intent>& ret) {
    do {
        _leaveIntent.reset();
        _leaveTag.clear();
        co_yield _animation.Display(Elements());
        co_yield ShowSummary();
    } while (!_leaveIntent);
    ret.Accept(*_leaveIntent);
}

// ---- Who has come --------------------------------------------------------------------------------------------------

int SummonResultPresenter::MineralsFor(int rank) const {
    return rank < 2 ? 0 : _services.data.Constants.MineralsToSummon(rank);
}

// Keepsakes tell by their number who has left them.
int SummonResultPresenter::RankOf(const GashaponOutcome& outcome) const {
    if (outcome.Effect != GashaponEffect::AddItem) return outcome.HeroRank;
    for (const int rank : {5, 4, 3, 2}) {
        if (outcome.ItemCount == MineralsFor(rank)) return rank;
    }
    return 0;
}

// Somebody unknown isn't shown. The player has him all the same.
std::vector<SummonResultPresenter::Known> SummonResultPresenter::KnownOutcomes() const {
    std::vector<Known> known;
    for (const GashaponOutcome& outcome : _model.RollResult.Outcomes) {
        const ItemData* const item = _services.data.Items.Find(outcome.ItemId);
        const HeroData* const hero = item ? _services.data.Heroes.Find(std::to_string(item->EffectValue)) : nullptr;
        if (hero) {
            known.push_back({outcome, *item, *hero, RankOf(outcome)});
        } else {
            Engine::Log::Warning("whoever leaves the item \"" + outcome.ItemId + "\" was called, and is unknown");
        }
    }
    return known;
}

std::vector<SummonElementViewData> SummonResultPresenter::Elements() const {
    std::vector<SummonElementViewData> elements;
    for (const auto& [outcome, item, hero, rank] : KnownOutcomes()) {
        const int look = std::max(rank, hero.InitRank);
        elements.push_back({.HeroNameKey = hero.HeroNameTermKey(),
                            .ItemId = item.Id,
                            .TotemKey = hero.TotemMidName(),
                            .HeadImageKey = hero.GetFigureMidNameWithRank(look),
                            .SplashImageKey = hero.GetFigureSpriteNameWithRank(look),
                            .SplashOffsetKey = hero.GetUIOffsetNameWithRank(look),
                            .Quantity = outcome.ItemCount,
                            .EffectiveRank = rank,
                            .IsNewOrUpgradeHero = outcome.Effect != GashaponEffect::AddItem});
    }
    return elements;
}

std::vector<SummonBannerViewData> SummonResultPresenter::Banners() const {
    std::map<std::string, int> ranks;  // as each of them has found the player
    for (const auto& [id, hero] : _model.HeroesBeforeSummon) ranks[id] = hero->Rank;

    std::vector<SummonBannerViewData> banners;
    for (const auto& [outcome, item, hero, rank] : KnownOutcomes()) {
        SummonBannerViewData banner{.BannerNamekey = hero.HeroNameTermKey(),
                                    .BannerImageKey = hero.GetFigureMidNameWithRank(std::max(rank, hero.InitRank)),
                                    .ItemImageKey = AssetNameRule::ItemIconKeyToMidIconKey(item.IconKey),
                                    .Type = hero.Type,
                                    .Quantity = outcome.ItemCount,
                                    .EffectiveRank = rank,
                                    .IsNewOrUpgradeHero = outcome.Effect != GashaponEffect::AddItem};
        if (outcome.Effect == GashaponEffect::UpgradeHero) {
            const auto before = ranks.find(hero.Id);
            banner.RankAfter = rank;
            banner.RankBefore = before == ranks.end() ? rank : before->second;
            banner.ReturnedItemCount = banner.RankBefore < rank ? MineralsFor(banner.RankBefore) : 0;
            banner.ItemNameKey = "Item/item_name_" + item.Id;
        }
        if (banner.IsNewOrUpgradeHero) ranks[hero.Id] = rank;
        banners.push_back(std::move(banner));
    }
    return banners;
}

// ---- All together --------------------------------------------------------------------------------------------------

Routine SummonResultPresenter::ShowSummary() {
    _queue.Open();
    _isShowingDetailInformation = false;
    co_yield _summary.Enter(Banners());
    ToggleDetailInformation();
    OnEnterEnded.Raise();
    co_yield _queue.Serve();
    OnLeaveStarted.Raise();
    co_yield _summary.Leave(_leaveTag);
}

void SummonResultPresenter::ToggleDetailInformation() {
    _isShowingDetailInformation = !_isShowingDetailInformation;
    _isShowingDetailInformation ? _summary.ShowDetailInformation() : _summary.HideDetailInformation();
}

Routine SummonResultPresenter::RollAgain() {
    IWarningView& warning = *_services.sending.warning;
    const ConstantData& constants = _services.data.Constants;
    if (_model.RollResult.IsReachMaxLimit) {
        co_yield WarningViewExtension::Show(warning, "Error/ROLL_LIMITED");
        co_return;
    }
    if (!Shared::CheckGashaponAvailability(_services.user.Player(), constants, _model.RollType)) {
        co_yield WarningViewExtension::Show(warning, "Error/BUY_ITEM_NO_GEM");
        co_return;
    }
    const bool isWanted =
        co_yield _summary.ShowConfirmDialog(_model.RollType, Shared::RollPrice(constants, RollType::OneRoll),
                                            Shared::RollPrice(constants, RollType::TenRoll));
    if (!isWanted) co_return;
    const auto roll = Shared::RollGashaon(_services, _model, _packs);
    co_yield roll->Do();
    if (!roll->Error()) {
        _queue.Interrupt();
    } else if (!Shared::IsPackLocked(roll->Error())) {
        LeaveTo(Gyre::IntentTool::End(), {});
    }
}

void SummonResultPresenter::LeaveTo(Intent intent, std::string tag) {
    _leaveIntent = std::move(intent);
    _leaveTag = std::move(tag);
    _queue.Interrupt();
}

}  // namespace Tavrin::Omber::GUI
