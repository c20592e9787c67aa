#include "ui/common/ImageAssigner.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::Common::CanvasUI {

namespace {

constexpr Engine::Color kClear{0, 0, 0, 0};

}  // namespace

void ImageAssigner::Fields(Engine::FieldVisitor& v) { v("_image", _image); }

void ImageAssigner::Reset() {
    ++_lastCall;
    _image->SetSprite(nullptr);
    _image->SetColor(kClear);
}

Tessel::Routine ImageAssigner::AssignAsset(Dunmore::IAssetSession& assetSession, BrenvaleAssetType type,
                                           std::string assetKey) {
    _image->SetColor(kClear);
    return Assign(this, ++_lastCall, assetSession, type, std::move(assetKey));
}

Tessel::Routine ImageAssigner::Assign(Engine::Ref<ImageAssigner> self, int call, Dunmore::IAssetSession& assetSession,
                                      BrenvaleAssetType type, std::string assetKey) {
    const auto load = AssetTypeToBundleNameConverter::LoadAsset<Engine::Sprite>(assetSession, type, assetKey);
    co_yield load->Do();
    if (load->Error()) {
        Engine::Log::Error(load->Error()->Text());
    } else if (load->Result() && self && self->_image && self->_lastCall == call) {
        self->_image->SetColor({1, 1, 1, 1});
        self->_image->SetSprite(load->Result());
    }
}

}  // namespace Tavrin::Omber::Common::CanvasUI
