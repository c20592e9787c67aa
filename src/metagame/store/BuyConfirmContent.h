#pragma once

#include <string>

#include "engine/text/LocalizedText.h"
#include "ui/shell/PanelContents.h"

// Tells what the player has just bought.
class BuyConfirmContent final : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_itemNameLoc", _itemNameLoc); }
    void DisplayItemInfo(std::string nameKey) { _itemNameLoc->SetTerm(std::move(nameKey)); }

private:
    Engine::Ref<Engine::LocalizedText> _itemNameLoc;
};
