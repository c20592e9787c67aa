#include "metagame/store/CheckRollContent.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI {

void CheckRollContent::Fields(Engine::FieldVisitor& v) {
    v("_params", _params);
    v("itemImage", itemImage);
    v("item1", item1);
    v("item2", item2);
}

void CheckRollContent::ShowOneRoll(int price) { Display("1", price, item1); }
void CheckRollContent::ShowTenRoll(int price) { Display("10", price, item2); }

void CheckRollContent::Display(const char* times, int price, const Engine::AssetRef<Engine::Sprite>& picture) {
    _params->Set("times", times, false);
    _params->Set("gems", std::to_string(price));
    itemImage->SetSprite(picture);
}

}  // namespace Tavrin::Omber::GUI
