#pragma once

#include <vector>

#include "async/executors/Executor.h"
#include "guild/common/PopupPanel.h"
#include "guild/common/ScrollListView.h"
#include "ui/common/ImageSlot.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"

namespace Engine {
class Button;
class Image;
class Label;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

class MessageBubbleSizeUpdater;

// A thing that was in a chest.
class GuildTreasureBoxItemView final : public Engine::Component, public IVisualizeObject {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // Without a session it has no picture.
    void SetData(Dunmore::IAssetSession* assetSession, const GuildTreasureItemViewData& data);
    void Show() override { _content->SetActive(true); }
    void Hide() override { _content->SetActive(false); }

    // It isn't there yet, and then it comes out, with what its template has for that.
    void Conceal();
    void Appear();

private:
    Engine::Ref<Engine::SceneObject> _content;
    Engine::Ref<Engine::LocalizedText> _itemName;
    Engine::Ref<Engine::Label> _count;
    ImageSlot _itemImage;
};

// What was in a chest, in a window as high as it takes.
class GuildTreasureOpenListPopupPanel final : public PopupPanel {
public:
    static constexpr float MAX_WIDTH = 900, MAX_HEIGHT = 990, MIN_HEIGHT = 450;
    static constexpr float SCROLL_VIEW_POS_BOTTOM_THRESHOLD = 0.05f;

    void Fields(Engine::FieldVisitor& v) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

    void Initialize(Dunmore::IAssetSession* assetSession);
    void DeInitialize() { _scrollListView->DeInitialize(); }
    void SetData(const std::vector<GuildTreasureItemViewData>& items);
    void Clear();

    Engine::Signal<> OnConfirmClicked;

private:
    Tessel::Routine Unpack();
    void UpdateToValidSize(Engine::Vector2 targetSize);
    void ShowArrowIfNeeds();

    Engine::Ref<ScrollListView> _scrollListView;
    Engine::Ref<Engine::Button> _confirmButton;
    Engine::Ref<MessageBubbleSizeUpdater> _sizeUpdater;  // on the list's content
    Engine::Ref<GuildTreasureBoxItemView> _itemPrefab;   // a row of which the others are copies
    Engine::Ref<Engine::Image> _slideHint;               // there is more below

    Dunmore::IAssetSession* _assetSession = nullptr;
    Engine::Connections _whileEnabled;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI::Guild
