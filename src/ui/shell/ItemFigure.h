#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "ui/common/ImageSlot.h"

namespace Engine {
class Label;
}
namespace Tavrin::Omber {
struct ItemData;
}

namespace Tavrin::Omber::GUI {

class ItemInfo;
class RankStars;

// What is seen of an item, wherever it is shown.
struct ItemFigureViewData {
    std::string IconKey;
    int Rank = 0;
    std::string NameKey, DescriptionKey;  // terms

    ItemFigureViewData() = default;
    explicit ItemFigureViewData(const ItemData& item);
};

// An item's picture, with its stars and how many there are. While it is pressed, a bubble tells what it is.
class ItemFigure final : public Engine::Component, public Engine::IPointerHandler {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // Without a bubble, presses are for what lies behind.
    void Initialize(ItemInfo& info);
    void SetItem(ItemFigureViewData data, int count, bool needRank, bool needCount);
    void DisplayCount(int count);
    // No item.
    void Clear();
    // The figure shows nothing until then.
    void ShowImage(Dunmore::IAssetSession& session, BrenvaleAssetType type, std::string key) {
        _figure.Show(session, type, std::move(key));
    }
    // What is scaled when the item comes; its place in a row isn't.
    Engine::Transform& Anchor() const { return *_anchor; }

    bool Handles(Engine::PointerKind kind) const override;
    void OnPointerEvent(Engine::PointerKind kind, Engine::PointerEvent& event) override;

private:
    void ShowInfo();

    ImageSlot _figure;
    Engine::Ref<Engine::Label> _count;  // both may be none
    Engine::Ref<RankStars> _stars;
    Engine::Ref<Engine::Transform> _anchor;
    Engine::Vector2 _infoDirection{0, 1};  // on which side the bubble opens
    ItemFigureViewData _data;
    Engine::Ref<ItemInfo> _info;
};

}  // namespace Tavrin::Omber::GUI
