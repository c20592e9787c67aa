#include "metagame/store/HeroBannerView.h"

#include <algorithm>

#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "metagame/store/SummonResultPresenter.h"

namespace Tavrin::Omber::GUI {

void HeroBannerView::Look::Fields(Engine::FieldVisitor& v) {
    v("rank", rank);
    v("frame", frame);
    v("glow", glow);
}

void HeroBannerView::Ground::Fields(Engine::FieldVisitor& v) {
    v("type", type);
    v("sprite", sprite);
}

void HeroBannerView::Fields(Engine::FieldVisitor& v) {
    v("_heroImage", _heroImage.image);
    v("_totemImage", _totemImage.image);
    v("_looks", _looks);
    v("_grounds", _grounds);
    v("_ground", _ground);
    v("_frame", _frame);
    v("_glowStoneImage", _glowStoneImage);
    v("_heroNameLocalize", _heroNameLocalize);
    v("_quantityText", _quantityText);
    v("_soulGemsInfoContainer", _soulGemsInfoContainer);
    v("_newHeroHint", _newHeroHint);
}

Tessel::Routine HeroBannerView::Load(Dunmore::IAssetSession& assets, const SummonBannerViewData& data) {
    co_yield _heroImage.Load(assets, BrenvaleAssetType::CharacterImage_MID, data.BannerImageKey);
    co_yield _totemImage.Load(assets, BrenvaleAssetType::ItemIconMid, data.ItemImageKey);
}

void HeroBannerView::Display(const SummonBannerViewData& data) {
    _isHero = data.IsNewOrUpgradeHero;
    HideDetailInformation();
    const auto look = std::ranges::find(_looks, data.EffectiveRank, &Look::rank);
    const Look& shown = look == _looks.end() ? _looks.at(0) : *look;
    _frame->SetSprite(shown.frame);
    _glowStoneImage->SetColor(shown.glow);
    const auto ground = std::ranges::find(_grounds, data.Type, &Ground::type);
    if (ground != _grounds.end()) _ground->SetSprite(ground->sprite);
    _heroNameLocalize->SetTerm(data.BannerNamekey);
    _quantityText->SetText("X " + std::to_string(data.Quantity));
    Object().SetActive(true);
}

void HeroBannerView::Hide() {
    HideDetailInformation();
    Object().SetActive(false);
}

void HeroBannerView::ShowDetailInformation() {
    _soulGemsInfoContainer->SetActive(!_isHero);
    _newHeroHint->SetActive(_isHero);
}

void HeroBannerView::HideDetailInformation() {
    _soulGemsInfoContainer->SetActive(false);
    _newHeroHint->SetActive(false);
}

}  // namespace Tavrin::Omber::GUI
