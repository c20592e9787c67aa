#include "metagame/heroes/HeroSummonContent.h"

#include "engine/text/LocalizedText.h"
#include "ui/shell/HeroViewData.h"

namespace Tavrin::Omber::GUI {

void HeroSummonContent::Fields(Engine::FieldVisitor& v) {
    v("_heroImage", _heroImage.image);
    v("_params", _params);
}

void HeroSummonContent::Display(Dunmore::IAssetSession& assets, const HeroViewData& hero) {
    _heroImage.Show(assets, BrenvaleAssetType::CharacterImage_MID, hero.CardKey);
    _params->Set("currency", "Metagame/summary_soul_crystal", false, true);
    _params->Set("currencyNum", std::to_string(hero.SoulStoneRequiredToSummon), false);
    _params->Set("heroName", hero.HeroNameKey, true, true);
}

}  // namespace Tavrin::Omber::GUI
