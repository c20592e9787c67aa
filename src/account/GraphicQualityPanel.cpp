#include "account/GraphicQualityPanel.h"

namespace Tavrin::Omber {

void GraphicQualityPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_highHighlight", _highHighlight);
    v("_midHighlight", _midHighlight);
}

void GraphicQualityPanel::UpdateCurrentQuality(GraphicsQuality quality) {
    _highHighlight->SetActive(quality == GraphicsQuality::High);
    _midHighlight->SetActive(quality == GraphicsQuality::Mid);
}

void GraphicQualityPanel::OnHighButton() {
    Services().audio.PlayGameAudio("account_graphic");
    OnHighQuality.Raise();
}

void GraphicQualityPanel::OnMidButton() {
    Services().audio.PlayGameAudio("account_graphic");
    OnMidQuality.Raise();
}

}  // namespace Tavrin::Omber
