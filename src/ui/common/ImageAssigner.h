#pragma once

#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"

namespace Tavrin::Omber::Common::CanvasUI {

// Shows an asset once it is loaded.
class IAssetAssigner {
public:
    virtual ~IAssetAssigner() = default;
    virtual Tessel::Routine AssignAsset(Dunmore::IAssetSession& assetSession, BrenvaleAssetType type,
                                        std::string assetKey) = 0;
    virtual void Reset() = 0;
};

// A slot for a picture that is a component of its own, for cells that know nothing else.
class ImageAssigner final : public Engine::Component, public IAssetAssigner {
public:
    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine AssignAsset(Dunmore::IAssetSession& assetSession, BrenvaleAssetType type,
                                std::string assetKey) override;
    void Reset() override { _slot.Clear(); }

private:
    GUI::ImageSlot _slot;
};

}  // namespace Tavrin::Omber::Common::CanvasUI
