#include "metagame/store/CheckRollContent.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "ui/shell/CheckPanel.h"

namespace Tavrin::Omber::GUI {

void CheckRollContent::Fields(Engine::FieldVisitor& v) {
    v("_params", _params);
    v("itemImage", itemImage);
    v("item1", item1);
    v("item2", item2);
}

Tessel::Routine CheckRollContent::Ask(CheckPanel& question, RollType type, int oneRollPrice, int tenRollPrice,
                                      Tessel::IReturn<bool>& yes) {
    type == RollType::TenRoll ? Display("10", tenRollPrice, item2) : Display("1", oneRollPrice, item1);
    return question.Ask(this, yes, ButtonArgs::Default().WithKey("Summon/call"));
}

void CheckRollContent::Display(const char* times, int price, const Engine::AssetRef<Engine::Sprite>& picture) {
    _params->Set("times", times, false);
    _params->Set("gems", std::to_string(price));
    itemImage->SetSprite(picture);
}

}  // namespace Tavrin::Omber::GUI
