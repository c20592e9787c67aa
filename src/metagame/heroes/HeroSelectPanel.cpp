#include "metagame/heroes/HeroSelectPanel.h"

#include <algorithm>

#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"
#include "metagame/heroes/HeroSummonContent.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/ICustomButton.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/ShowHeroCard.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::Routine;

namespace {

constexpr int kCardsPerRow = 5, kVisibleRows = 2, kVisibleCards = kCardsPerRow * kVisibleRows;

// Rows are whole, and two of them are always there.
int CardsFor(std::size_t heroes) {
    const int count = static_cast<int>(heroes);
    return std::max((count + kCardsPerRow - 1) / kCardsPerRow * kCardsPerRow, kVisibleCards);
}

}  // namespace

void HeroSelectPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_goldToggle", _goldToggle);
    v("_blackToggle", _blackToggle);
    v("_whiteToggle", _whiteToggle);
    v("_soulGemButton", _soulGemButton);
    v("_soulGemActive", _soulGemActive);
    v("_soulGemInactive", _soulGemInactive);
    v("_heroCardScrollRect", _heroCardScrollRect);
    v("_heroCardGridRoot", _heroCardGridRoot);
    v("_nobody", _nobody);
    v("_heroCard", _heroCards.sample);
    v("_heroSelectMessage", _heroSelectMessage);
    v("_disenchantPopup", _disenchantPopup);
}

void HeroSelectPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _soulGemButton->Clicked.Connect(Owned(), [this] { OnClickSoulGemButton.Raise(); });
    for (const auto& toggle : {_goldToggle, _blackToggle, _whiteToggle}) {
        toggle->Changed.Connect(Owned(), [this](bool) {
            Services().audio.PlayGameAudio("char_list_filter");
            OnClickToggle.Raise();
        });
    }
}

// The list stays where it was.
Routine HeroSelectPanel::Enter(std::string tag) { return UIPanelExtensions::PlayEnter(this, tag); }
Routine HeroSelectPanel::Leave(std::string tag) { return UIPanelExtensions::PlayLeave(this, tag); }

IHeroSelectView::Toggles HeroSelectPanel::GetToggles() const {
    return {_goldToggle->IsOn(), _blackToggle->IsOn(), _whiteToggle->IsOn()};
}

void HeroSelectPanel::ShowAllColours() {
    for (const auto& toggle : {_goldToggle, _blackToggle, _whiteToggle}) toggle->SetOn(true);
}

void HeroSelectPanel::UpdateHeroes(const std::vector<HeroViewData>& heroes) {
    _nobody->SetActive(heroes.empty());
    std::vector<const HeroViewData*> shown(static_cast<std::size_t>(CardsFor(heroes.size())));
    std::ranges::transform(heroes, shown.begin(), [](const HeroViewData& hero) { return &hero; });
    _cardCount = 0;
    SyncRows(*_heroCardGridRoot, _heroCards, shown, [this](ShowHeroCard& card, const HeroViewData* hero) {
        const int index = _cardCount++;
        card.PointerButton().OnClickEvent().DisconnectAll();
        card.SetDisenchantingMode(_isDisenchanting);
        if (!hero) return card.SetToEmptyCard();
        card.DisplayHero(Services().assets, *hero);
        card.PointerButton().OnClickEvent().Connect([this, index] { OnClickHero.Raise(index); });
    });
}

void HeroSelectPanel::SetDisplayMode(bool isDisenchanting) {
    _isDisenchanting = isDisenchanting;
    Services().audio.PlayGameAudio(isDisenchanting ? "char_sell" : "char_sell_cancel");
    _soulGemActive->SetActive(isDisenchanting);
    _soulGemInactive->SetActive(!isDisenchanting);
    for (const auto& card : _heroCards.rows) card->SetDisenchantingMode(isDisenchanting);
}

void HeroSelectPanel::SelectHero() {
    Services().audio.PlayGameAudio(_isDisenchanting ? "char_sell_select" : "char_list_select");
}

// The list shows a page of two rows, which begins with the first of them.
void HeroSelectPanel::MakeCardVisible(int cardIndex) {
    if (!GetHeroCardRectTransform(cardIndex)) return;
    const auto& grid = *_heroCardGridRoot->Get<Engine::GridLayout>();
    const auto row = static_cast<float>(cardIndex / kVisibleCards * kVisibleRows);
    const float way = _heroCardScrollRect->Content()->Size().y - _heroCardScrollRect->Viewport()->Size().y;
    const float above = row * (grid.CellSize().y + grid.Spacing().y);
    _heroCardScrollRect->SetVerticalPosition(way > 0 ? std::clamp(1 - above / way, 0.0f, 1.0f) : 1);
}

MonadPtr<bool> HeroSelectPanel::DisplaySummonConfirmPopup(HeroViewData hero) {
    return Tessel::Monad::Do<bool>([self = Engine::Hold(this), hero](IReturn<bool>& ret) {
        self->OnSummonHeroConfirmPopupShown.Raise();
        self->_heroSelectMessage->Display(self->Services().assets, hero);
        return self->Services().dialogs->checkPanel->Ask(self->_heroSelectMessage, ret);
    });
}

MonadPtr<bool> HeroSelectPanel::DisplayDisenchantPopup(AmountPopup::Offer offer, AmountPopup::Send send) {
    return _disenchantPopup->Run(std::move(offer), std::move(send));
}

Engine::RectTransform* HeroSelectPanel::GetHeroCardRectTransform(int idx) const {
    return idx >= 0 && idx < _cardCount ? _heroCards.rows[static_cast<std::size_t>(idx)]->Object().Rect() : nullptr;
}

}  // namespace Tavrin::Omber::GUI
