#include "app/CustomCanvasScaler.h"

#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"

namespace Tavrin::Omber {

void CustomCanvasScaler::Fields(Engine::FieldVisitor& v) { v("_canvasScaler", _canvasScaler); }

void CustomCanvasScaler::OnStart() {
    const Engine::Vector2 screen = Part<Engine::Screen>().Size(), design = _canvasScaler->ReferenceResolution();
    _canvasScaler->SetMatchShare(screen.x / screen.y > design.x / design.y ? 1 : 0);
}

}  // namespace Tavrin::Omber
