#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"
#include "ui/common/PointerButton.h"

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI {

class ItemInfo;

// Base of the rows that promise a reward: what there is to be had, and how far the player has come.
class RewardRow : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    // Tells what the reward is while it is pressed. All rows share it.
    void Initialize(ItemInfo& itemInfo);

protected:
    // Of view data that names its reward and progress as MissionViewData does. What can be taken is taken by a press on
    // the row, which then tells nothing.
    template <class ViewData>
    void ShowReward(Dunmore::IAssetSession& assetSession, const ViewData& data, bool canBeTaken) {
        Display(assetSession,
                {.itemId = data.RewardItemKey,
                 .iconKey = data.RewardFigureName,
                 .count = data.RewardCount,
                 .current = data.CurrentProgress,
                 .target = data.TargetProgress},
                canBeTaken);
    }

private:
    struct Reward {
        std::string itemId, iconKey;
        int count = 0;
        int current = 0, target = 0;
    };

    void Display(Dunmore::IAssetSession& assetSession, const Reward& reward, bool canBeTaken);
    void ShowItemInfo();

    ImageSlot _rewardImage;
    Engine::Ref<Engine::Label> _rewardCount, _progress;
    Engine::Ref<Engine::RectTransform> _progressBar;
    Engine::Ref<Engine::SceneObject> _rewardFX;  // seen on what can be taken
    Engine::Ref<Common::GUIUtility::PointerButton> _itemButton;

    std::string _itemId;
    Engine::Ref<ItemInfo> _itemInfo;
};

}  // namespace Tavrin::Omber::GUI
