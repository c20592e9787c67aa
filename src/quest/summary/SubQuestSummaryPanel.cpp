#include "quest/summary/SubQuestSummaryPanel.h"

#include <algorithm>

#include "async/util/DeltaTimer.h"
#include "data/design/AssetNameRule.h"
#include "engine/scene/ClassInfo.h"
#include "engine/ui/Image.h"
#include "quest/summary/HeroSummaryPanel.h"
#include "quest/summary/ItemSummaryScrollingPanel.h"
#include "quest/summary/RewardBars.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::QuestSummary {

using Tessel::NextFrame;
using Tessel::Routine;

void SubQuestSummaryPanel::Fields(Engine::FieldVisitor& v) {
    v("_heroes", _heroes);
    v("_playerImage", _playerImage.image);
    v("_expBar", _expBar);
    v("_coinBar", _coinBar);
    v("_soulBar", _soulBar);
    v("_barAnchors", _barAnchors);
    v("_itemPanel", _itemPanel);
}

void SubQuestSummaryPanel::Methods(Engine::MethodList& m) {
    m("RewardBarAppear", &SubQuestSummaryPanel::RewardBarAppear);
    m("RunPlayerExpBar", &SubQuestSummaryPanel::RunPlayerExpBar);
    m("RunHerosExpBar", &SubQuestSummaryPanel::RunHerosExpBar);
    m("RunDropItems", &SubQuestSummaryPanel::RunDropItems);
    m("SetAnimationFirstEnd", &SubQuestSummaryPanel::SetAnimationFirstEnd);
    m("SetAnimationSecondEnd", &SubQuestSummaryPanel::SetAnimationSecondEnd);
}

void SubQuestSummaryPanel::Initialize(Dunmore::IAssetSession& assetSession,
                                      Common::Audio::IAudioManagerPresenter& audioPresenter) {
    _assetSession = &assetSession;
    _audioPresenter = &audioPresenter;
    for (const auto& hero : _heroes) hero->Initialize([this] { _levelUpSignal = true; });
    const auto sound = [&](Engine::Signal<>& signal, const char* name) {
        signal.Connect(Owned(), [this, name] { _audioPresenter->PlayGameAudio(name); });
    };
    sound(_expBar->OnBarRunning, "summary_exp2");
    sound(_expBar->OnLevelUp, "summary_level2");
    sound(_coinBar->OnStartRun, "summary_coin");
}

void SubQuestSummaryPanel::DisplayHeros(const HeroRow& heroes) {
    for (std::size_t i = 0; i < std::min(_heroes.size(), heroes.size()); ++i) {
        heroes[i] ? _heroes[i]->DisplayHero(*_assetSession, *heroes[i]) : _heroes[i]->DisplayNone();
    }
}

void SubQuestSummaryPanel::SetPlayerViewData(const PlayerSummaryViewData& player,
                                             const PlayerSummaryViewData::ExpTable& playerExpTable, int coin,
                                             int soul) {
    if (!player.PortraitKey.empty()) {
        _playerImage.Show(*_assetSession, BrenvaleAssetType::CharacterPortrait_LARGE,
                          AssetNameRule::PortraitIdToPortraitImageLargeName(player.PortraitKey));
    }
    _expBar->Initialize(player, playerExpTable);
    _coinBar->SetAmount(coin);
    _soulBar->SetAmount(soul);
    _rewardBars = {_expBar};
    if (coin != 0) _rewardBars.emplace_back(_coinBar);
    if (soul != 0) _rewardBars.emplace_back(_soulBar);
    for (std::size_t i = 0; i < _rewardBars.size(); ++i) {
        _rewardBars[i]->Object().SetParent(&_barAnchors.at(i)->Object());
    }
}

void SubQuestSummaryPanel::RewardBarAppear() {
    constexpr float kOneAfterTheOther = 0.2f;
    float delay = 0;
    for (const auto& bar : _rewardBars) {
        _executor.Add(bar->Appear(delay));
        delay += kOneAfterTheOther;
    }
}

void SubQuestSummaryPanel::RunPlayerExpBar() {
    for (const auto& bar : _rewardBars) _executor.Add(bar->Run());
}

void SubQuestSummaryPanel::RunHerosExpBar() {
    _executor.Add(PlayLearning());
    _executor.Add(PlayLevelUps());
    for (const auto& hero : _heroes) _executor.Add(hero->Run());
}

void SubQuestSummaryPanel::RunDropItems() { _executor.Add(_itemPanel->RunItemShow()); }

bool SubQuestSummaryPanel::IsAnyHeroLearning() const {
    return std::ranges::any_of(_heroes, [](const auto& hero) { return hero->IsInstillingExp(); });
}

Routine SubQuestSummaryPanel::PlayLearning() {
    constexpr float kEvery = 0.3f;
    for (float time = kEvery; IsAnyHeroLearning(); co_yield NextFrame) {
        if (time >= kEvery) {
            _audioPresenter->PlayGameAudio("summary_exp");
            time = 0;
        }
        time += DeltaTimer::Timer().DeltaTime();
    }
}

// Several heroes who reach a new level at once give one sound.
Routine SubQuestSummaryPanel::PlayLevelUps() {
    constexpr float kAtOnce = 0.25f;
    while (IsAnyHeroLearning()) {
        if (_levelUpSignal) {
            _audioPresenter->PlayGameAudio("summary_level");
            for (float time = 0; time <= kAtOnce; time += DeltaTimer::Timer().DeltaTime()) co_yield NextFrame;
            _levelUpSignal = false;
        }
        co_yield NextFrame;
    }
}

}  // namespace Tavrin::Omber::QuestSummary
