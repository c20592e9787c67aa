#pragma once

#include <vector>

#include "async/executors/Executor.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Curve.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "quest/interaction/DropItemData.h"

class GeneralButton;
namespace Engine {
class Template;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::QuestSceneView {

// What a chest holds, with the picture of the item.
struct DropItem {
    Quest::DropItemData Data;
    Engine::AssetRef<Engine::Sprite> Image;
};

// A place beside the road where chests lie. A touch opens them, and shows what was in them.
class DropItemInteractionPoint final : public Engine::Component {
public:
    // The record, the sounds and the executor outlive it. Without items nothing lies here.
    void Initialize(std::vector<DropItem> dropItems, IDropItemPickRecord& itemRecord,
                    Common::Audio::IAudioManagerPresenter* audioPresenter, Tessel::IExecutor& executor);
    // Nobody touches what is empty.
    void SetClickable(bool clickable);

    void Fields(Engine::FieldVisitor& v) override;

private:
    void Pick();
    Tessel::Routine PopAll();
    Tessel::Routine Pop(DropItem item);

    Engine::Ref<GeneralButton> _button;
    Engine::Ref<Engine::SceneObject> _goldStartFx, _goldEndFx, _silverStartFx, _silverEndFx;  // shut, and open
    Engine::AssetRef<Engine::Template> _popItem;
    float _secondsToPopItem = 0.3f, _popItemOffset = 1, _popItemDuration = 1.5f, _popItemInterval = 0.3f;
    Engine::Curve _popItemMotion, _popItemAlpha;  // over its time

    std::vector<DropItem> _dropItems;  // that are still in there
    Engine::Ref<Engine::SceneObject> _startFx, _endFx;
    IDropItemPickRecord* _itemRecord = nullptr;
    Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    Tessel::IExecutor* _executor = nullptr;
};

}  // namespace Tavrin::Omber::QuestSceneView
