/*
 * Puts scene renderers and page graphics behind one interface, so that an effect can change either
 * without knowing which it has. The wrap functions choose the wrapper by what the object carries.
 */
#include "ui/common/GeneralRenderer.h"

#include "engine/core/Error.h"
#include "engine/ui/Graphic.h"

using namespace Engine;

RendererWrapper::RendererWrapper(Renderer& renderer) : _renderer(&renderer) {
    // A missing material only logs a warning; the wrapper is still built.
    if (!renderer.SharedMaterial()) Log::Warning("Renderer [" + renderer.Object().Path() + "] donot have material.");
}
Material& RendererWrapper::Material() { return _renderer->Material(); }
PropertyBlock RendererWrapper::GetPropertyBlock() const { return _renderer->GetPropertyBlock(); }
void RendererWrapper::SetPropertyBlock(PropertyBlock block) { _renderer->SetPropertyBlock(std::move(block)); }

MaskableGraphicWrapper::MaskableGraphicWrapper(Graphic& graphic) : _graphic(&graphic) {}

Material& MaskableGraphicWrapper::Material() {
    // A graphic without a material gets a new one on first request, so the reference returned
    // always has something behind it, and asking for it can change the graphic.
    if (!_graphic->Material()) _graphic->SetMaterial(AssetRef<Engine::Material>(std::make_unique<Engine::Material>()));
    return *_graphic->Material();
}
PropertyBlock MaskableGraphicWrapper::GetPropertyBlock() const {
    throw Exception("not implemented: " + _graphic->Object().Path() + " is on a page and has no property block");
}
// Called only for its throw.
void MaskableGraphicWrapper::SetPropertyBlock(PropertyBlock) { GetPropertyBlock(); }

std::unique_ptr<IGeneralRenderer> WrapRendererOf(const SceneObject& object) {
    auto* const renderer = object.Get<Renderer>();
    return renderer ? std::make_unique<RendererWrapper>(*renderer) : nullptr;
}

std::unique_ptr<IGeneralRenderer> WrapPictureOf(const SceneObject& object) {
    // A renderer wins when the object has both; with neither, the result is null.
    if (auto renderer = WrapRendererOf(object)) return renderer;
    auto* const graphic = object.Get<Graphic>();
    return graphic ? std::make_unique<MaskableGraphicWrapper>(*graphic) : nullptr;
}
