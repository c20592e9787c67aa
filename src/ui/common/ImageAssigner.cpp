#include "ui/common/ImageAssigner.h"

#include "engine/ui/Image.h"

namespace Tavrin::Omber::Common::CanvasUI {

void ImageAssigner::Fields(Engine::FieldVisitor& v) { v("_image", _slot.image); }

}  // namespace Tavrin::Omber::Common::CanvasUI
