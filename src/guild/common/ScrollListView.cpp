#include "guild/common/ScrollListView.h"

#include "guild/common/TransformExtension.h"

namespace Tavrin::Omber::GUI::Guild {

using Engine::SceneObject;

void ScrollListView::Initialize(const SceneObject& prefab, int amount) {
    _userObjectList.clear();
    _pooler = std::make_unique<ObjectPooler>(prefab, Content()->Object(), amount);
}

void ScrollListView::DeInitialize() {
    _pooler.reset();
    _userObjectList.clear();
}

SceneObject& ScrollListView::Add() {
    SceneObject& row = _pooler->GetObject();
    row.SetSiblingIndex(static_cast<int>(Count()));
    _userObjectList.emplace_back(&row);
    return row;
}

void ScrollListView::Remove(SceneObject& row) {
    std::erase(_userObjectList, Engine::Ref(&row));
    _pooler->ReturnObject(row, true);
    row.SetAsLastSibling();  // behind those that are shown
}

void ScrollListView::Remove(std::size_t index) {
    if (index < Count()) Remove(*_userObjectList[index]);
}

void ScrollListView::Clear() {
    while (Count() > 0) Remove(Count() - 1);
}

void ScrollListView::OptimizeEntriesLayout() {
    const Engine::Rect view = Viewport()->Rect();
    for (const auto& row : _userObjectList) {
        const Engine::RectTransform* const place = row ? row->Rect() : nullptr;
        if (!place) continue;
        auto* const entry = row->Get<IVisualizeObject>();
        if (!entry) {
            Engine::Log::Error("Entries controlled by ScrollListView have to inherit IVisualizeObject");
        } else if (TransformExtension::RectRelativeTo(*place, Viewport()->Object()).Overlaps(view)) {
            entry->Show();
        } else {
            entry->Hide();
        }
    }
}

void ScrollListView::SetInteractable(bool enabled) {
    if (_eventTrigger) Engine::Destroy(_eventTrigger.Get());
    _eventTrigger = enabled ? nullptr : Content()->Object().AddComponent<Engine::EventTrigger>();
}

}  // namespace Tavrin::Omber::GUI::Guild
