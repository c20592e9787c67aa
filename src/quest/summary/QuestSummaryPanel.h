#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"
#include "quest/summary/QuestSummaryPresenter.h"

namespace Engine {
class Animator;
class Button;
class RectTransform;
}  // namespace Engine
namespace Tavrin::Dunmore {
class IAssetSession;
}
namespace Tavrin::Omber::GUI {
class ItemInfo;
}

namespace Tavrin::Omber::QuestSummary {

class ItemSummaryScrollingPanel;
class SubQuestSummaryPanel;

// The table at which a quest ends, on two pages that can be swiped: who was there, and what was found.
class QuestSummaryPanel final : public Engine::Component, public QuestSummaryView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // All outlive it.
    void Initialize(GUI::ItemInfo& itemInfo, Dunmore::IAssetSession& assetSession,
                    Common::Audio::IAudioManagerPresenter& audioPresenter,
                    const Engine::OrderedMap<std::string, ItemData>& itemTable);

    void DisplayData(const PlayerSummaryViewData& playerData, const PlayerSummaryViewData::ExpTable& playerExpTable,
                     const HeroRow& heroes, const QuestReward& reward) override;
    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void ScrollngUpdate() override;

private:
    using Move = std::function<void(float)>;

    // Tells how far the pointer moves that has gone down in an area, and how fast it lets go.
    void Follow(const Engine::RectTransform& area, bool& isDragging, const Move& drag, const Move& swipe);
    void SwipePage(float xVector);
    float X() const;
    void SetX(float x);

    Engine::Ref<SubQuestSummaryPanel> _subPanel;
    Engine::Ref<ItemSummaryScrollingPanel> _itemPanel;
    Engine::Ref<Engine::Animator> _animator, _baseAnimator, _victoryAnimator;
    Engine::Ref<Engine::Button> _leaveButton;
    Engine::Ref<Engine::RectTransform> _pageArea, _itemArea;
    std::vector<Engine::Ref<Engine::Transform>> _pages;  // before and behind the table

    bool _isDragging = false, _isDraggingItems = false;
    float _lastDragX = 0;
    float _dest = 0;
};

}  // namespace Tavrin::Omber::QuestSummary
