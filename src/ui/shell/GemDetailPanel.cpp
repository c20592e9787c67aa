#include "ui/shell/GemDetailPanel.h"

#include "engine/ui/Label.h"

void GemDetailPanel::Fields(Engine::FieldVisitor& v) {
    v("_systemGem", _systemGem);
    v("_purchasedGem", _purchasedGem);
}

void GemDetailPanel::Display(int systemGem, int purchasedGem) {
    Object().SetActive(true);
    _systemGem->SetText(std::to_string(systemGem));
    _purchasedGem->SetText(std::to_string(purchasedGem));
}
