#include "metagame/store/GashaponPackView.h"

#include "engine/scene/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI {

void GashaponBanner::Fields(Engine::FieldVisitor& v) {
    v("_chosen", _chosen);
    v("_others", _others);
}

void GashaponBanner::SetNearness(float nearness) {
    _chosen->SetAlpha(nearness);
    _others->SetAlpha(1 - nearness);
}

void GashaponPackView::Fields(Engine::FieldVisitor& v) {
    v("banner", banner);
    v("_bannerAnchor", _bannerAnchor);
    v("_smallScale", _smallScale);
}

void GashaponPackView::SetBannerImage(const Engine::AssetRef<Engine::Template>& source) {
    OnReturn();
    _currentImage = Engine::Instantiate(source, {.parent = _bannerAnchor.Get()});
    banner->SetEnabled(false);
    ScaleByRatio(_ratio);
}

void GashaponPackView::ScaleByRatio(float ratio) {
    _ratio = ratio;
    const float scale = Engine::Lerp(_smallScale, 1.0f, ratio);
    _bannerAnchor->Transform().SetLocalScale({scale, scale, 1});
    auto* const image = _currentImage ? _currentImage->Get<GashaponBanner>() : nullptr;
    if (image) image->SetNearness(ratio);
}

void GashaponPackView::OnReturn() {
    if (_currentImage) Engine::Destroy(_currentImage.Get());
    _currentImage = nullptr;
    banner->SetEnabled(onSelect != nullptr);
}

}  // namespace Tavrin::Omber::GUI
