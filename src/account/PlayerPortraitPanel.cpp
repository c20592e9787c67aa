#include "account/PlayerPortraitPanel.h"

#include <algorithm>

#include "data/design/AssetNameRule.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

Routine PortraitCell::Load(Dunmore::IAssetSession& assets, const std::string& portraitId) {
    return _portrait.Load(assets, BrenvaleAssetType::CharacterPortrait,
                          AssetNameRule::PortraitIdToPortraitImageName(portraitId));
}

void PlayerPortraitPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_scrollRect", _scrollRect);
    v("_gridLayoutAnchor", _gridLayoutAnchor);
    v("_focusRing", _focusRing);
    v("_scrollBar", _scrollBar);
    v("_cell", _cells.sample);
}

Routine PlayerPortraitPanel::Enter(std::string currentPortraitId, std::vector<std::string> ownedPortraitIds) {
    const std::size_t owned = ownedPortraitIds.size();
    const std::size_t rows = (owned + ROW_CELL_COUNT - 1) / ROW_CELL_COUNT;
    _portraits = std::move(ownedPortraitIds);
    _portraits.resize(std::max<std::size_t>(MIN_CARD_COUNT, rows * ROW_CELL_COUNT));
    _scrollBar->SetActive(_portraits.size() > MIN_CARD_COUNT);
    co_yield SetupCells();
    UpdateCurrentPortrait(currentPortraitId);
    co_yield EnterWindow();
    co_yield Tessel::NextFrame;  // the grid has found its size
    FocusToSelected(OrderOf(currentPortraitId));
}

Routine PlayerPortraitPanel::SetupCells() {
    Tessel::Executor loads;
    SyncRows(_gridLayoutAnchor->Object(), _cells, _portraits, [&](PortraitCell& cell, const std::string& id) {
        cell.Object().SetName(id.empty() ? "EmptyCell_" + std::to_string(&id - _portraits.data()) : id);
        auto& button = *cell.Get<Engine::Button>();
        button.SetInteractable(!id.empty());
        button.Clicked.DisconnectAll();
        if (id.empty()) return cell.Clear();
        button.Clicked.Connect([this, id] { OnClickPortrait(id); });
        loads.Add(cell.Load(Services().assets, id));
    });
    co_yield loads.Join();
}

void PlayerPortraitPanel::OnClickPortrait(const std::string& id) {
    Services().audio.PlayGameAudio("account_head");
    UpdateCurrentPortrait(id);
    OnChangePortrait.Raise(id);
}

int PlayerPortraitPanel::OrderOf(const std::string& id) const {
    const auto found = std::ranges::find(_portraits, id);
    return id.empty() || found == _portraits.end() ? -1 : static_cast<int>(found - _portraits.begin());
}

void PlayerPortraitPanel::UpdateCurrentPortrait(const std::string& id) {
    const int order = OrderOf(id);
    _focusRing->Object().SetActive(order >= 0);
    if (order < 0) return;
    _focusRing->Object().SetParent(&_cells.rows[static_cast<std::size_t>(order)]->Object());
    _focusRing->SetAnchoredPosition({0, 0});
}

// The chosen one stands in the second row that is seen.
void PlayerPortraitPanel::FocusToSelected(int order) {
    const auto& grid = *_gridLayoutAnchor;
    const float room = grid.Object().Rect()->Height() - _scrollRect->Viewport()->Height();
    if (room <= 0) return;
    const int row = std::max(order / ROW_CELL_COUNT - 1, 0);
    const float above = (grid.CellSize().y + grid.Spacing().y) * static_cast<float>(row);
    _scrollRect->SetVerticalPosition(std::clamp(1 - above / room, 0.0f, 1.0f));
}

}  // namespace Tavrin::Omber::GUI
