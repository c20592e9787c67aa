#include "metagame/heroes/HeroInformationRankUpPresenter.h"

#include "data/backend/PlayerCalls.h"
#include "data/player/ResonateModel.h"
#include "metagame/heroes/IHeroInformationView.h"
#include "metagame/heroes/SendTwice.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

HeroInformationRankUpPresenter::HeroInformationRankUpPresenter(IHeroRankUpView& view, const PageServices& services,
                                                               IResonateModel& resonateModel)
    : _view(view), _services(services), _resonateModel(resonateModel) {
    _view.OnRankUpButtonClicked.Connect(_connections, [this] { OnUserRequestRankUp.Raise(); });
}

void HeroInformationRankUpPresenter::UpdateHeroInfo(const HeroInformationViewData& data) {
    _data = HeroRankUpViewData::Create(data, _services.user.Player(), _services.data);
    _view.UpdateRankUpItem(_data);
}

Tessel::MonadPtr<bool> HeroInformationRankUpPresenter::RankUpHero(std::string heroId) {
    if (!_data.HasEnoughRankUpResources()) {
        _view.PlayRankUpDeniedAnimation();
        if (_data.IsEditable && _data.IsMaxRank()) _view.ShowMaxRankErrorPopup();
        return Tessel::Monad::Of(false);
    }
    return SendTwice(_services, [&user = _services.user, heroId] { return user.RankUpHero(heroId); })
        ->Map([](const auto&) { return true; })
        ->Catch([](const Engine::ErrorPtr& error) {
            return Net::IsNetworkError(error) ? Tessel::Monad::Of(false) : Tessel::Monad::Failed<bool>(error);
        });
}

Routine HeroInformationRankUpPresenter::DisplayRankup(HeroInformationViewData before, HeroInformationViewData now) {
    OnRankUpStarted.Raise();
    _data = HeroRankUpViewData::Create(now, _services.user.Player(), _services.data);
    co_yield _view.DisplayRankUp(RankUpDifferenceData::Between(before, now), _data);
    OnRankUpAnimationEnded.Raise();
}

Routine HeroInformationRankUpPresenter::DisplayDifference(HeroInformationViewData before, HeroInformationViewData now) {
    static constexpr const char* kSkills[] = {"_S1", "_S2", "_S3", "_P1"};

    co_yield _view.DisplayHeroStrengthening(RankUpDifferenceData::Between(before, now), now);
    const auto* const steps = _services.data.Heroes.At(now.HeroId).Ranks.Find(now.Rank);
    const HeroData::RankData* const step = steps ? steps->Find(now.Subrank) : nullptr;
    for (std::size_t i = 0; step && i < step->SkillTips.size(); ++i) {
        if (!step->SkillTips[i]) continue;
        co_yield _view.DisplaySkillStrengthening(static_cast<int>(i), before.AssetId + kSkills[i],
                                                 now.AssetId + kSkills[i], before.Atk, now.Atk);
    }
    RememberWhetherShort();
}

void HeroInformationRankUpPresenter::TouchResonateTip() {
    _resonateModel.AddToResonateReadList(_data.HeroId);
    RememberWhetherShort();
}

void HeroInformationRankUpPresenter::RememberWhetherShort() {
    if (_data.HasEnoughRankUpResources()) {
        _resonateModel.RemoveFromLastNotRankUpList(_data.HeroId);
    } else {
        _resonateModel.AddToLastNotRankUpList(_data.HeroId);
    }
}

}  // namespace Tavrin::Omber::GUI
