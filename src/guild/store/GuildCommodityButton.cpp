#include "guild/store/GuildCommodityButton.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildCommodityButton::Fields(Engine::FieldVisitor& v) {
    CommodityButton::Fields(v);
    v("_normalPrice", _normalPrice);
    v("_freePrice", _freePrice);
    v("_unavailable", _unavailable);
    v("_unavailableLevel", _unavailableLevel);
}

void GuildCommodityButton::SetFree(bool isFree) {
    _normalPrice->SetActive(!isFree);
    _freePrice->SetActive(isFree);
}

void GuildCommodityButton::ShowUnAvailableIcon(int level) {
    constexpr Engine::Color kShade{0.69f, 0.6f, 0.58f, 1};
    SetLight(kShade);
    _countText->SetEnabled(false);
    _unavailableLevel->Set("level", std::to_string(level));
    _unavailable->SetActive(true);
    button->SetInteractable(false);
}

void GuildCommodityButton::HideUnAvailableIcon() {
    _countText->SetEnabled(true);
    _unavailable->SetActive(false);
}

}  // namespace Tavrin::Omber::GUI::Guild
