#pragma once

#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
class Label;
class Sprite;
}  // namespace Engine
namespace Tavrin::Dunmore {
class IAssetSession;
}

namespace Tavrin::Omber::GUI {

class ItemFigure;
class ItemInfo;
struct RankUpItemViewData;

// A thing that a step in rank takes: how many there are, and how many it takes.
class RankUpItemView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void Initialize(ItemInfo& itemInfo);
    void SetBackground(Engine::AssetRef<Engine::Sprite> sprite);
    void SetItem(Dunmore::IAssetSession& session, const RankUpItemViewData& item);
    void SetItemCount(int owned, int required);
    void ShowAsEmpty();

private:
    Engine::Ref<Engine::Image> _backgroundImage;
    Engine::Ref<Engine::Label> _itemCountText;
    Engine::Ref<ItemFigure> _itemFigure;
};

}  // namespace Tavrin::Omber::GUI
