#pragma once

#include <string>
#include <vector>

#include "engine/core/Signal.h"
#include "ui/shell/AmountPopup.h"
#include "ui/shell/HeroViewData.h"
#include "ui/shell/SyncRows.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class Button;
class RectTransform;
class ScrollView;
class Toggle;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class HeroSummonContent;
class ShowHeroCard;

// All heroes that there are, on cards.
class IHeroSelectView {
public:
    // The colours that the player wants to see.
    struct Toggles {
        bool gold = true, black = true, white = true;
    };

    virtual ~IHeroSelectView() = default;
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;

    virtual Toggles GetToggles() const = 0;
    virtual void ShowAllColours() = 0;
    virtual void UpdateHeroes(const std::vector<HeroViewData>& heroes) = 0;
    // While keepsakes are given back, the cards count them.
    virtual void SetDisplayMode(bool isDisenchanting) = 0;
    // One was touched.
    virtual void SelectHero() = 0;
    virtual void MakeCardVisible(int cardIndex) = 0;

    // Whether the hero is to be called.
    virtual Tessel::MonadPtr<bool> DisplaySummonConfirmPopup(HeroViewData hero) = 0;
    // Whether keepsakes were given back.
    virtual Tessel::MonadPtr<bool> DisplayDisenchantPopup(AmountPopup::Offer offer, AmountPopup::Send send) = 0;

    Engine::Signal<> OnClickToggle, OnClickSoulGemButton, OnSummonHeroConfirmPopupShown;
    Engine::Signal<int> OnClickHero;
};

class HeroSelectPanel final : public UIPanel, public IHeroSelectView, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;
    Toggles GetToggles() const override;
    void ShowAllColours() override;
    void UpdateHeroes(const std::vector<HeroViewData>& heroes) override;
    void SetDisplayMode(bool isDisenchanting) override;
    void SelectHero() override;
    void MakeCardVisible(int cardIndex) override;
    Tessel::MonadPtr<bool> DisplaySummonConfirmPopup(HeroViewData hero) override;
    Tessel::MonadPtr<bool> DisplayDisenchantPopup(AmountPopup::Offer offer, AmountPopup::Send send) override;

    // Where a lesson points; none outside the list.
    Engine::RectTransform* GetHeroCardRectTransform(int idx) const;

private:
    Engine::Ref<Engine::Toggle> _goldToggle, _blackToggle, _whiteToggle;
    Engine::Ref<Engine::Button> _soulGemButton;
    Engine::Ref<Engine::SceneObject> _soulGemActive, _soulGemInactive;
    Engine::Ref<Engine::ScrollView> _heroCardScrollRect;
    Engine::Ref<Engine::SceneObject> _heroCardGridRoot, _nobody;
    RowPool<ShowHeroCard> _heroCards;
    Engine::Ref<HeroSummonContent> _heroSelectMessage;
    Engine::Ref<AmountPopup> _disenchantPopup;

    int _cardCount = 0;  // of cards in use
    bool _isDisenchanting = false;
};

}  // namespace Tavrin::Omber::GUI
