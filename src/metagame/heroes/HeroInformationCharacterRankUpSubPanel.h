#pragma once

#include <array>
#include <string>
#include <vector>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"
#include "metagame/heroes/HeroRankUpViewData.h"
#include "metagame/heroes/IHeroInformationView.h"
#include "ui/shell/PageServices.h"

class PanelContent;

namespace Engine {
class Animator;
class Label;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class HeroRankUpSkillContent;
class HeroRankUpStrengtheningContent;
class ItemInfo;
class RankUpItemView;

// What a hero's next step in rank takes, with the button for it. Its animation celebrates the step.
class HeroInformationCharacterRankUpSubPanel final : public Engine::Component, public IHeroRankUpView, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);
    void OnUpdate() override { _uiExecutor.Resume(Clock().Delta()); }
    void Initialize(const PageServices& services) override;

    void UpdateRankUpItem(const HeroRankUpViewData& viewData) override;
    void PlayRankUpDeniedAnimation() override { Play("RankUpDenied"); }
    void ShowMaxRankErrorPopup() override;
    Tessel::Routine DisplayRankUp(RankUpDifferenceData difference, HeroRankUpViewData viewData) override;
    Tessel::Routine DisplayHeroStrengthening(RankUpDifferenceData difference,
                                             HeroInformationViewData heroData) override;
    Tessel::Routine DisplaySkillStrengthening(int skillIndex, std::string oldSkill, std::string newSkill, int oldAtk,
                                              int newAtk) override;

    // For its button.
    void OnRankUpButton() { OnRankUpButtonClicked.Raise(); }
    // For the clips of the animation, in this order; the last for its state of rest.
    void OnRankUpItemShouldChange() { _itemsShouldChange = true; }
    void OnHeroFigureShouldChange() { _heroShouldChange = true; }
    void OnRankUpAnimationEnded();

private:
    // Shows for a moment that something has changed, and mostly by how much.
    struct ChangeEffect {
        Engine::Ref<Engine::SceneObject> gameObject;
        Engine::Ref<Engine::Label> text;

        void Fields(Engine::FieldVisitor& v);
        void Show(int difference) const;
    };

    void Play(const char* trigger);
    bool IsRankupAnimationEnd() const;
    Tessel::Routine HighlightChanges(RankUpDifferenceData difference);
    // In a notice, with the hero in the light before it.
    Tessel::Routine Tell(Engine::Ref<PanelContent> content);

    Engine::Ref<Engine::Label> _rankUpCoinText;
    Engine::Ref<Engine::SceneObject> _rankUpCoinIconGameObject;
    std::vector<Engine::Ref<RankUpItemView>> _rankUpItemViews;
    Engine::AssetRef<Engine::Sprite> _itemBackgroundSprite, _emptyBackgroundSprite;
    Engine::Ref<ItemInfo> _itemInfo;

    Engine::Ref<Engine::Animator> _rankUpItemsAnimator;
    std::array<ChangeEffect, 5> _changeEffects;  // rank, sub-rank, attack, health, revival
    bool _itemsShouldChange = false, _heroShouldChange = false;

    Engine::Ref<HeroRankUpStrengtheningContent> _heroStrengtheningContent;
    Engine::Ref<HeroRankUpSkillContent> _skillStrengtheningContent;
    Engine::Ref<PanelContent> _maxRankNotice;
    Engine::Ref<Engine::SceneObject> _figure;
    Tessel::Executor _uiExecutor{*this};
};

}  // namespace Tavrin::Omber::GUI
