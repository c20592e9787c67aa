#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "ui/shell/HeroViewData.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/SyncRows.h"

namespace Engine {
class RectTransform;
class ScrollView;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class ShowHeroCard;

// A row of heroes to choose from, five of them at once.
class HeroSelectionScroll final : public Engine::Component, public PagePart {
public:
    static constexpr std::size_t MIN_CARD_COUNT = 5;

    void Fields(Engine::FieldVisitor& v) override;

    // None is an empty card, and so are those that fill up the row.
    void DisplayCards(std::vector<std::optional<HeroViewData>> heroes);
    void UpdateCard(int index, const HeroViewData& hero, bool isUsing);
    // These are taken, and no others.
    void MarkUsing(const std::vector<int>& indices);
    // Nobody can be chosen now.
    void DisplayLock();
    void Clear();

    // Moves the row no farther than it has to.
    void MakeCardVisible(int index);
    // None outside the row.
    Engine::RectTransform* GetHeroCardRectTransform(int index) const;

    Engine::Signal<int> OnClickCard;

private:
    ShowHeroCard* CardAt(int index) const;
    void Bind(ShowHeroCard& card, int index);
    void ShowOwners(bool isVisible);

    Engine::Ref<Engine::ScrollView> _scrollRect;
    Engine::Ref<Engine::SceneObject> _content, _lockImageRoot;
    RowPool<ShowHeroCard> _cards;
    int _count = 0;  // of cards in use
};

}  // namespace Tavrin::Omber::GUI
