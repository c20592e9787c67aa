#include "ui/shell/GemDetailPanel.h"

#include "engine/ui/Label.h"
#include "ui/shell/UICustomFormatText.h"

void GemDetailPanel::Fields(Engine::FieldVisitor& v) {
    v("_systemGem", _systemGem);
    v("_purchasedGem", _purchasedGem);
}

void GemDetailPanel::Display(int systemGem, int purchasedGem) {
    Object().SetActive(true);
    _systemGem->SetText(UICustomFormatText::Grouped(systemGem));
    _purchasedGem->SetText(UICustomFormatText::Grouped(purchasedGem));
}
