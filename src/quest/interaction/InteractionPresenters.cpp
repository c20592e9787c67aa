#include "quest/interaction/InteractionPresenters.h"

#include "async/util/ExtensionMethods.h"
#include "engine/math/Random.h"
#include "engine/text/Localization.h"
#include "quest/hud/BottomTextPopupView.h"

namespace Tavrin::Omber::QuestSceneView {

using namespace Engine;

namespace {

// One round after the other, and who is first changes with each.
std::vector<std::vector<DropItem>> Deal(std::span<const DropItem> items, std::size_t count, Random& random) {
    std::vector<std::vector<DropItem>> groups(count);
    for (std::size_t i = 0; i < items.size(); ++i) {
        groups[i % count].push_back(items[i]);
        if (i % count != count - 1 && i != items.size() - 1) continue;
        ExtensionMethods::Shuffle(std::span(groups), random);
    }
    return groups;
}

template <class Points>
void SetAllClickable(const Points& points, bool clickable) {
    for (const auto& point : points) {
        if (point) point->SetClickable(clickable);
    }
}

}  // namespace

DropItemInteractionPresenter::DropItemInteractionPresenter(Tessel::IExecutor& executor,
                                                           std::span<DropItemInteractionPoint* const> dropItemPoints,
                                                           std::span<const DropItem> dropItems,
                                                           IDropItemPickRecord& itemRecord,
                                                           Common::Audio::IAudioManagerPresenter* audioPresenter,
                                                           Random& random)
    : _points(dropItemPoints.begin(), dropItemPoints.end()) {
    if (_points.empty()) return;
    auto groups = Deal(dropItems, _points.size(), random);
    for (std::size_t i = 0; i < groups.size(); ++i) {
        _points[i]->Initialize(std::move(groups[i]), itemRecord, audioPresenter, executor);
    }
}

void DropItemInteractionPresenter::SetClickable(bool clickable) { SetAllClickable(_points, clickable); }

SceneObjectDescriptionPresenter::SceneObjectDescriptionPresenter(QuestGUI::IBottomTextPopupView& popupView,
                                                                 Tessel::IExecutor& executor,
                                                                 std::span<SceneObjectInteractionPoint* const> points)
    : _popupView(&popupView), _points(points.begin(), points.end()) {
    for (const auto& point : _points) {
        point->Initialize([popup = _popupView, &executor](const std::string& key) {
            if (popup) executor.Add(popup->Show(Localization::Current().TranslateOrTerm("SceneStr/" + key)));
        });
    }
}

void SceneObjectDescriptionPresenter::Deactivate() {
    SetClickable(false);
    if (_popupView) _popupView->Close();
}

void SceneObjectDescriptionPresenter::SetClickable(bool clickable) { SetAllClickable(_points, clickable); }

}  // namespace Tavrin::Omber::QuestSceneView
