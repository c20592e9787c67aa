#include "quest/interaction/DropItemInteractionPoint.h"

#include <algorithm>
#include <span>

#include "assets/AssetFactory.h"
#include "async/composable/CoroutineExecuter.h"
#include "async/executors/Coroutine.h"
#include "async/util/ExtensionMethods.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Templates.h"
#include "engine/text/MeshText.h"
#include "quest/interaction/InteractionPointCollector.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::QuestSceneView {

using namespace Engine;
using Quest::DropItemData;
using Tessel::Coroutine;
using Tessel::Routine;

namespace {

// One round after the other, and who is first changes with each.
std::vector<std::vector<DropItemData>> Deal(std::span<const DropItemData> items, std::size_t count, Random& random) {
    std::vector<std::vector<DropItemData>> groups(count);
    for (std::size_t i = 0; i < items.size(); ++i) {
        groups[i % count].push_back(items[i]);
        if (i % count != count - 1 && i != items.size() - 1) continue;
        ExtensionMethods::Shuffle(std::span(groups), random);
    }
    return groups;
}

}  // namespace

void DropItemInteractionPoint::Fields(FieldVisitor& v) {
    SceneObjectInteractionPoint::Fields(v);
    v("_goldStartFx", _goldStartFx);
    v("_goldEndFx", _goldEndFx);
    v("_silverStartFx", _silverStartFx);
    v("_silverEndFx", _silverEndFx);
    v("_popItem", _popItem);
    v("_secondsToPopItem", _secondsToPopItem);
    v("_popItemOffset", _popItemOffset);
    v("_popItemDuration", _popItemDuration);
    v("_popItemInterval", _popItemInterval);
    v("_popItemMotion", _popItemMotion);
    v("_popItemAlpha", _popItemAlpha);
}

// The first place deals what there is to all of them.
void DropItemInteractionPoint::Initialize(Surroundings& level) {
    SceneObjectInteractionPoint::Initialize(level);
    if (level.DropItems.empty()) return;
    const SceneObject& all = GetInParents<InteractionPointCollector>()->Object();
    const auto places = all.GetAllInChildren<DropItemInteractionPoint>(true);
    auto groups = Deal(std::exchange(level.DropItems, {}), places.size(), level.Random);
    for (std::size_t i = 0; i < groups.size(); ++i) places[i]->Lay(std::move(groups[i]));
}

void DropItemInteractionPoint::Lay(DropItems dropItems) {
    _dropItems = std::move(dropItems);
    if (_dropItems.empty()) return;
    const bool isGold = std::ranges::any_of(
        _dropItems, [](const DropItemData& item) { return item.Category == DropItemChest::Category::Gold; });
    _startFx = isGold ? _goldStartFx : _silverStartFx;
    _endFx = isGold ? _goldEndFx : _silverEndFx;
    _startFx->SetActive(true);
}

void DropItemInteractionPoint::Touch(Surroundings& level) {
    for (const DropItemData& item : _dropItems) level.ItemRecord.PickItem(item.Id);
    if (level.AudioPresenter) level.AudioPresenter->PlayGameAudio("battle_run_item");
    _startFx->SetActive(false);
    _endFx->SetActive(true);
    level.Executer.Run(PopAll(std::exchange(_dropItems, {})));
}

Routine DropItemInteractionPoint::PopAll(DropItems dropItems) {
    co_yield Coroutine::Sleep(_secondsToPopItem);
    for (const DropItemData& item : dropItems) {
        if (IsDying()) co_return;
        co_yield Coroutine::Spawn(Pop(item));
        co_yield Coroutine::Sleep(_popItemInterval);
    }
}

Routine DropItemInteractionPoint::Pop(DropItemData item) {
    const Ref<SceneObject> pop = Instantiate(_popItem, {.parent = &Object()});
    const Ref<SpriteRenderer> image = pop ? pop->GetInChildren<SpriteRenderer>() : nullptr;
    const Ref<MeshText> count = pop ? pop->GetInChildren<MeshText>() : nullptr;
    if (!image || !count) co_return;
    image->sprite = Part<AssetFactory>().LoadAssetFromBundle<Sprite>(BrenvaleAssetType::ItemIconSmall, item.ImageKey);
    count->SetText("x" + std::to_string(item.ItemCount));
    const Vector3 start = pop->Transform().LocalPosition();
    for (float time = 0; time < _popItemDuration; time += Coroutine::Delta()) {
        const Vector3 up{0, _popItemMotion.Evaluate(time) * _popItemOffset, 0};
        pop->Transform().SetLocalPosition(start + up);
        image->color.a = _popItemAlpha.Evaluate(time);
        count->SetAlpha(image->color.a);
        co_yield Tessel::NextFrame;
        if (IsDying()) co_return;
    }
    Destroy(pop.Get());
}

}  // namespace Tavrin::Omber::QuestSceneView
