#pragma once

#include <array>
#include <vector>

#include "async/executors/Executor.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "metagame/home/QuestViewData.h"

namespace Engine {
class Button;
class CanvasGroup;
class Image;
class Label;
class LocalizedText;
class Sprite;
}  // namespace Engine
namespace Tavrin::Dunmore {
class IAssetSession;
}

namespace Tavrin::Omber::GUI {

class ItemFigure;
class ItemInfo;

// The sign of a quest on the wheel. What the quest gives hangs below it, and is drawn up behind it as the sign leaves
// the middle.
class QuestButton final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // Once, before it is shown. Both outlive it.
    void Initialize(ItemInfo& itemInfo, Dunmore::IAssetSession& assetSession);
    void Display(const QuestListElementViewData& quest);
    // Time goes by, also while the wheel has switched the sign off.
    void Step(float seconds) { _executor.Resume(seconds); }

    // What the wheel does with it; shares from 0 to 1.
    void DarkenQuestButton(float percent);
    void ExpandQuestButton(float percent);
    void TransparentQuestButton(float percent);

    Engine::Button& Button() const { return *_questButton; }
    void SetSelected(bool isSelected);

private:
    // How the things are laid out.
    struct Content {
        Engine::Ref<Engine::SceneObject> root;
        std::vector<Engine::Ref<ItemFigure>> figures;
        void Fields(Engine::FieldVisitor& v);
    };

    void DisplayTitle(const QuestViewData& quest);
    void DisplayItems(Content& content, const std::vector<ItemFigureViewData>& items);
    void DisplayRefresh(int seconds);
    Tessel::Routine CountDown(int seconds);
    void PlaceFrames();

    Engine::Ref<Engine::Button> _questButton;
    Engine::Ref<Engine::CanvasGroup> _group;
    Engine::Ref<Engine::SceneObject> _questInformation;
    Engine::Ref<Engine::SceneObject> _noneItemContent;
    Content _fullItemContent, _singleItemContent;
    Engine::Ref<Engine::SceneObject> _refreshTimeMask;
    Engine::Ref<Engine::Label> _refreshTimeText;
    Engine::Ref<Engine::Transform> _frameL, _frameR;  // beside the name
    std::vector<Engine::Ref<Engine::Image>> _darkenImages;
    Engine::Ref<Engine::SceneObject> _selectedLight;
    Engine::Ref<Engine::Label> _questName, _recommendLevel, _recommendLevelWarning;
    Engine::Ref<Engine::Image> _questSubTypeLabel;
    Engine::Ref<Engine::LocalizedText> _questSubType;
    std::vector<Engine::AssetRef<Engine::Sprite>> _typeSprites;  // in the order of QuestSubTitle

    std::array<Engine::Color, 3> _textColors;  // of the name and the two levels, in full light
    Engine::Ref<ItemInfo> _itemInfo;
    Dunmore::IAssetSession* _assetSession = nullptr;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
