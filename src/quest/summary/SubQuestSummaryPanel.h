#pragma once

#include <vector>

#include "async/executors/Executor.h"
#include "engine/scene/Component.h"
#include "quest/summary/QuestSummaryPresenter.h"
#include "ui/common/ImageSlot.h"

namespace Tavrin::Omber::QuestSummary {

class ExpRewardBar;
class HeroSummaryPanel;
class ItemSummaryScrollingPanel;
class RewardBar;
class SimpleRewardBar;

// All that a quest has brought. The clips of its object decide when each part is shown; what they begin goes on while
// the screen steps it.
class SubQuestSummaryPanel final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    void Initialize(Dunmore::IAssetSession& assetSession, Common::Audio::IAudioManagerPresenter& audioPresenter);
    void DisplayHeros(const HeroRow& heroes);
    void SetPlayerViewData(const PlayerSummaryViewData& player, const PlayerSummaryViewData::ExpTable& playerExpTable,
                           int coin, int soul);

    void Step(float delta) { _executor.Resume(delta); }
    bool IsFirstEnd() const { return _isFirstAnimationEnd && _executor.Empty(); }
    bool IsSecondEnd() const { return _isSecondAnimationEnd && _executor.Empty(); }

    // For the clips.
    void RewardBarAppear();
    void RunPlayerExpBar();
    void RunHerosExpBar();
    void RunDropItems();
    void SetAnimationFirstEnd() { _isFirstAnimationEnd = true; }
    void SetAnimationSecondEnd() { _isSecondAnimationEnd = true; }

private:
    bool IsAnyHeroLearning() const;
    Tessel::Routine PlayLearning();
    Tessel::Routine PlayLevelUps();

    std::vector<Engine::Ref<HeroSummaryPanel>> _heroes;  // gold, black, white, assistant
    GUI::ImageSlot _playerImage{GUI::ImageSlot::Missing::Keep};
    Engine::Ref<ExpRewardBar> _expBar;
    Engine::Ref<SimpleRewardBar> _coinBar, _soulBar;
    std::vector<Engine::Ref<Engine::Transform>> _barAnchors;  // from the left
    Engine::Ref<ItemSummaryScrollingPanel> _itemPanel;

    std::vector<Engine::Ref<RewardBar>> _rewardBars;  // those that have something to show
    bool _isFirstAnimationEnd = false, _isSecondAnimationEnd = false;
    bool _levelUpSignal = false;  // since the last sound

    Dunmore::IAssetSession* _assetSession = nullptr;
    Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::QuestSummary
