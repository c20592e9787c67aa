#pragma once

#include <vector>

#include "async/executors/Executor.h"
#include "data/design/DesignRecords.h"
#include "data/player/ItemEntity.h"
#include "engine/data/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Tavrin::Dunmore {
class IAssetSession;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}
namespace Tavrin::Omber::GUI {
class ItemFigure;
class ItemInfo;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber::QuestSummary {

// What was found on the way, in a row of which five are seen at once.
class ItemSummaryScrollingPanel final : public Engine::Component {
public:
    using ItemTable = Engine::OrderedMap<std::string, ItemData>;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnUpdate() override;

    // All outlive it.
    void Initialize(GUI::ItemInfo& itemInfo, Dunmore::IAssetSession& assetSession,
                    Common::Audio::IAudioManagerPresenter& audioPresenter, const ItemTable& itemTable);
    // Those that the table doesn't know are left out.
    void SetRewardItems(const std::vector<ItemEntity>& itemRewards);
    bool IsEmpty() const { return _items.empty(); }

    // One after the other drops onto the table.
    Tessel::Routine RunItemShow();
    bool IsItemEnd() const { return _isItemEnd; }

    // The pointer has moved so far, and it lets go while it moves so far in a frame.
    void DragItem(float xVector);
    void SwipeItem(float xVector);

private:
    bool IsScrolling() const;
    void AddItem(const ItemData& item, int count);
    Tessel::Routine MakeRoom();
    void CenterMiddleElement(float swipe);
    float X() const;
    void SetX(float x);

    Engine::Ref<GUI::ItemFigure> _oddItem, _evenItem;  // samples, of which the others are copies
    std::vector<Engine::Ref<GUI::ItemFigure>> _items;

    float _anchorX = 0;  // where it stands with the first item at the left edge
    float _dest = 0;
    float _draggingTotal = 0;
    bool _isDragging = false, _isItemEnd = false;

    GUI::ItemInfo* _itemInfo = nullptr;
    Dunmore::IAssetSession* _assetSession = nullptr;
    Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    const ItemTable* _itemTable = nullptr;
};

}  // namespace Tavrin::Omber::QuestSummary
