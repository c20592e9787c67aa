#include "ui/common/ImageAssigner.h"

#include "engine/ui/Image.h"

namespace Tavrin::Omber::Common::CanvasUI {

void ImageAssigner::Fields(Engine::FieldVisitor& v) { v("_image", _slot.image); }

Tessel::Routine ImageAssigner::AssignAsset(Dunmore::IAssetSession& assetSession, BrenvaleAssetType type,
                                           std::string assetKey) {
    if (_slot.image) _slot.image->SetColor({1, 1, 1, 1});  // cells are stored with a clear one
    return _slot.Load(assetSession, type, std::move(assetKey));
}

}  // namespace Tavrin::Omber::Common::CanvasUI
