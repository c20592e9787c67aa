#include "quest/interaction/DropItemInteractionPoint.h"

#include <algorithm>

#include "async/executors/Coroutine.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Templates.h"
#include "engine/text/MeshText.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/GeneralButton.h"
#include "ui/shell/UICustomFormatText.h"

namespace Tavrin::Omber::QuestSceneView {

using namespace Engine;
using Tessel::Coroutine;
using Tessel::Routine;

void DropItemInteractionPoint::Fields(FieldVisitor& v) {
    v("_button", _button);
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

void DropItemInteractionPoint::Initialize(std::vector<DropItem> dropItems, IDropItemPickRecord& itemRecord,
                                          Common::Audio::IAudioManagerPresenter* audioPresenter,
                                          Tessel::IExecutor& executor) {
    _dropItems = std::move(dropItems);
    _itemRecord = &itemRecord;
    _audioPresenter = audioPresenter;
    _executor = &executor;
    SetClickable(true);
    if (_dropItems.empty()) return;
    _button->OnClick.Connect(Owned(), [this] { Pick(); });
    const bool isGold = std::ranges::any_of(
        _dropItems, [](const DropItem& item) { return item.Data.Category == DropItemChest::Category::Gold; });
    _startFx = isGold ? _goldStartFx : _silverStartFx;
    _endFx = isGold ? _goldEndFx : _silverEndFx;
    _startFx->SetActive(true);
}

void DropItemInteractionPoint::SetClickable(bool clickable) {
    _button->SetClickable(clickable && !_dropItems.empty());
    _button->SetEnabled(_button->isClickable);  // else it would keep touches from what is behind it
}

void DropItemInteractionPoint::Pick() {
    for (const DropItem& item : _dropItems) _itemRecord->PickItem(item.Data.Id);
    if (_audioPresenter) _audioPresenter->PlayGameAudio("battle_run_item");
    _startFx->SetActive(false);
    _endFx->SetActive(true);
    _executor->Add(PopAll());
    SetClickable(false);
}

Routine DropItemInteractionPoint::PopAll() {
    const std::vector<DropItem> items = std::exchange(_dropItems, {});
    co_yield Coroutine::Sleep(_secondsToPopItem);
    for (const DropItem& item : items) {
        if (IsDying()) co_return;
        co_yield Coroutine::Spawn(Pop(item));
        co_yield Coroutine::Sleep(_popItemInterval);
    }
}

Routine DropItemInteractionPoint::Pop(DropItem item) {
    const Ref<SceneObject> pop = Instantiate(_popItem, {.parent = &Object()});
    const Ref<SpriteRenderer> image = pop ? pop->GetInChildren<SpriteRenderer>() : nullptr;
    const Ref<MeshText> count = pop ? pop->GetInChildren<MeshText>() : nullptr;
    if (!image || !count) co_return;
    image->sprite = item.Image;
    count->SetText("x" + UICustomFormatText::Grouped(item.Data.ItemCount));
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
