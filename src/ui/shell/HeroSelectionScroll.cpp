#include "ui/shell/HeroSelectionScroll.h"

#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "ui/common/ICustomButton.h"
#include "ui/shell/ShowHeroCard.h"

namespace Tavrin::Omber::GUI {

void HeroSelectionScroll::Fields(Engine::FieldVisitor& v) {
    v("_scrollRect", _scrollRect);
    v("_content", _content);
    v(Engine::Key("_lockImageRoot").Optional(), _lockImageRoot);
    v("_card", _cards.sample);
}

void HeroSelectionScroll::DisplayCards(std::vector<std::optional<HeroViewData>> heroes) {
    Clear();
    heroes.resize(std::max(heroes.size(), MIN_CARD_COUNT));
    SyncRows(*_content, _cards, heroes, [this](ShowHeroCard& card, const std::optional<HeroViewData>& hero) {
        const int index = _count++;
        card.Reset();
        if (!hero) return card.SetToEmptyCard();
        card.DisplayHero(Services().assets, *hero);
        Bind(card, index);
    });
}

// Whoever holds a card reads on all of them who lends the heroes.
void HeroSelectionScroll::Bind(ShowHeroCard& card, int index) {
    ICustomButton& button = card.PointerButton();
    button.OnClickEvent().Connect([this, index] { OnClickCard.Raise(index); });
    button.OnPressEvent().Connect([this] { ShowOwners(true); });
    button.OnReleaseEvent().Connect([this] { ShowOwners(false); });
}

void HeroSelectionScroll::ShowOwners(bool isVisible) {
    for (int i = 0; i < _count; ++i) CardAt(i)->SetOwnerNameVisibility(isVisible);
}

void HeroSelectionScroll::UpdateCard(int index, const HeroViewData& hero, bool isUsing) {
    ShowHeroCard* const card = CardAt(index);
    if (!card) return;
    card->DisplayHero(Services().assets, hero);
    card->MarkUsingStatus(isUsing);
}

void HeroSelectionScroll::MarkUsing(const std::vector<int>& indices) {
    for (int i = 0; i < _count; ++i) CardAt(i)->MarkUsingStatus(std::ranges::count(indices, i) > 0);
}

void HeroSelectionScroll::DisplayLock() {
    if (_lockImageRoot) _lockImageRoot->SetActive(true);
}

void HeroSelectionScroll::Clear() {
    SyncRows(*_content, _cards, std::vector<int>(), [](ShowHeroCard&, int) {});
    _count = 0;
    if (_lockImageRoot) _lockImageRoot->SetActive(false);
}

void HeroSelectionScroll::MakeCardVisible(int index) {
    if (const Engine::RectTransform* const card = GetHeroCardRectTransform(index)) _scrollRect->BringIntoView(*card);
}

Engine::RectTransform* HeroSelectionScroll::GetHeroCardRectTransform(int index) const {
    ShowHeroCard* const card = CardAt(index);
    return card ? card->Object().Rect() : nullptr;
}

ShowHeroCard* HeroSelectionScroll::CardAt(int index) const {
    return index >= 0 && index < _count ? _cards.rows[static_cast<std::size_t>(index)].Get() : nullptr;
}

}  // namespace Tavrin::Omber::GUI
