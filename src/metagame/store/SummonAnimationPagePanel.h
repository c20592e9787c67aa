#pragma once

#include <vector>

#include "assets/records/UIOffsets.h"
#include "async/executors/Executor.h"
#include "engine/math/Curve.h"
#include "metagame/store/RankLook.h"
#include "metagame/store/SummonResultPresenter.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/RankStars.h"
#include "ui/shell/UIPanel.h"

class SimpleUIMotion;

namespace Engine {
class Animator;
class Image;
class Label;
class LocalizedText;
class RectTransform;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class HiddenStoneButtonView;
class RolledItemView;

// A hero's shape in the light, before his face can be seen.
class HeroIconFX final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void SetHeroIcon(const Engine::AssetRef<Engine::Sprite>& sprite) const;

private:
    Engine::Ref<Engine::Image> _heroIcon;
};

// The call. Stones come down over the lake and are touched; then they stand in a row, and out of each steps somebody.
class SummonAnimationPagePanel final : public UIPanel, public PagePart, public ISummonAnimationView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    void OnUpdate() override { _loads.Resume(Clock().Delta()); }

    void Initialize(const PageServices& services) override;

    Tessel::Routine Display(std::vector<SummonElementViewData> elements) override;
    void Skip() { _skipping = true; }
    void ClickBackground() { _screenClicked = true; }

    // For lessons.
    Engine::RectTransform* GetRolledItemRectTransform(int index) const;
    Engine::Signal<> OnEnterEnded, OnLeaveStarted, OnHoverOnAllStones;

private:
    // How the page behaves to heroes of a rank.
    struct Tier {
        int rank = 0;
        RankLook touched, opened;
        Engine::Ref<HeroIconFX> heroIconFX;
        Engine::Ref<Engine::SceneObject> soulFX;

        void Fields(Engine::FieldVisitor& v);
    };
    struct Element {
        SummonElementViewData data;
        const Tier* tier = nullptr;
        // Once they are loaded. What can't be had isn't shown.
        bool isLoaded = false;
        Engine::AssetRef<Engine::Sprite> totem, head, figure;
        Engine::AssetRef<CharacterUIOffsetAsset> offset;
    };

    const Tier& TierOf(int rank) const;
    void Prepare(std::vector<SummonElementViewData> elements);
    Tessel::Routine Load();
    Tessel::Routine TouchStones();
    Tessel::Routine ChangePhase();
    Tessel::Routine ShowHeroes();
    Tessel::Routine Reveal(std::size_t index);
    Tessel::Routine HeroSplash(const Element& element);
    Tessel::Routine MoveToStone(std::size_t index);
    Tessel::Routine WaitForTap();
    Tessel::Routine Play(const char* state);
    void ShowWho(const Element& element);
    void PlaceFigure(const Element& element);
    void SwitchOffEffects();

    // Those of a roll are the last ones: a single stone lies in the middle.
    HiddenStoneButtonView& StoneButton(std::size_t index) const;

    Engine::Ref<Engine::SceneObject> _phase1, _phase2;
    Engine::Ref<Engine::Animator> _animator;
    std::vector<Engine::Ref<HiddenStoneButtonView>> stoneButtons;
    std::vector<Engine::Ref<RolledItemView>> rolledItemViews;
    Engine::Ref<Engine::RectTransform> rolledItemContainerAnchor;
    std::vector<Engine::AssetRef<Engine::Sprite>> _stones;  // the last one is round
    std::vector<Tier> _tiers;                               // from the lowest rank on

    Engine::Ref<Engine::LocalizedText> _heroName;
    Engine::Ref<Engine::SceneObject> _itemQuantityGO, _newHeroHint, _shiningFX;
    Engine::Ref<Engine::Label> _itemQuantityText;
    Engine::Ref<Engine::Image> heroBigImage;
    Engine::Ref<RankStars> _stars;
    Engine::Ref<SimpleUIMotion> _containerUiMotion;
    Engine::Curve movingCurve{{0, 0, 0, 0}, {1, 1, 0, 0}};
    float duration = 0.5f;  // from stone to stone

    std::vector<Element> _elements;
    std::shared_ptr<Dunmore::IAssetSession> _assetSession;
    Tessel::Executor _loads{*this};
    bool _skipping = false, _screenClicked = false;
};

}  // namespace Tavrin::Omber::GUI
