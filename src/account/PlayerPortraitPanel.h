#pragma once

#include <string>
#include <vector>

#include "account/ChoiceWindow.h"
#include "engine/ui/Image.h"
#include "ui/common/ImageSlot.h"
#include "ui/shell/SyncRows.h"

namespace Engine {
class GridLayout;
class RectTransform;
class ScrollView;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// Portraits go by the names of their pictures.
class IPlayerPortraitView : public IChoiceView {
public:
    virtual Tessel::Routine Enter(std::string currentPortraitId, std::vector<std::string> ownedPortraitIds) = 0;
    virtual Tessel::Routine Leave() = 0;

    Engine::Signal<const std::string&> OnChangePortrait;
};

// A place for a portrait; empty where there are no more.
class PortraitCell final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_portrait", _portrait.image); }
    Tessel::Routine Load(Dunmore::IAssetSession& assets, const std::string& portraitId);
    void Clear() { _portrait.Clear(); }

private:
    ImageSlot _portrait;
};

// All portraits that the player has, in rows, with a ring around the chosen one.
class PlayerPortraitPanel final : public ChoiceWindow<IPlayerPortraitView> {
public:
    static constexpr int MIN_CARD_COUNT = 8;
    static constexpr int ROW_CELL_COUNT = 4;

    void Fields(Engine::FieldVisitor& v) override;

    Tessel::Routine Enter(std::string currentPortraitId, std::vector<std::string> ownedPortraitIds) override;
    Tessel::Routine Leave() override { return LeaveScreen(); }

    void OnClickPortrait(const std::string& id);

private:
    Tessel::Routine SetupCells();
    void UpdateCurrentPortrait(const std::string& id);
    void FocusToSelected(int order);
    // Of the first cell with it; -1 when there is none.
    int OrderOf(const std::string& id) const;

    Engine::Ref<Engine::ScrollView> _scrollRect;
    Engine::Ref<Engine::GridLayout> _gridLayoutAnchor;
    Engine::Ref<Engine::RectTransform> _focusRing;
    Engine::Ref<Engine::SceneObject> _scrollBar;  // seen only where there is more
    RowPool<PortraitCell> _cells;
    std::vector<std::string> _portraits;  // of the cells; the last ones may be empty
};

}  // namespace Tavrin::Omber::GUI
