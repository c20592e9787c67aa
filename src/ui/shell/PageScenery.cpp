#include "ui/shell/PageScenery.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "engine/render/PictureLoads.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Canvas.h"

namespace Tavrin::Omber::GUI {

// The load begins when the page is first shown.
void PageScenery::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _assets = services.assets.CreateChild();
    Get<Engine::CanvasGroup>()->SetAlpha(0);
    _executor.Add(Load());
}

void PageScenery::OnDestroy() {
    if (_assets) _assets->Release();
}

Tessel::Routine PageScenery::Load() {
    constexpr float kSeconds = 0.25f;
    const auto source = co_yield AssetTypeToBundleNameConverter::LoadAsset<Engine::Template>(
        *_assets, BrenvaleAssetType::MainPageImage, _mainImage);
    while (!Part<Engine::PictureLoads>().AreReady()) co_yield Tessel::NextFrame;
    Engine::Instantiate(source, {.parent = &Object()});
    for (float time = 0; time < kSeconds; time += Tessel::Coroutine::Delta()) {
        Get<Engine::CanvasGroup>()->SetAlpha(time / kSeconds);
        co_yield Tessel::NextFrame;
    }
    Get<Engine::CanvasGroup>()->SetAlpha(1);
}

}  // namespace Tavrin::Omber::GUI
