#pragma once

#include <string>

#include "assets/bundles/IAssetSession.h"
#include "assets/naming/BrenvaleAssetType.h"
#include "async/executors/Routine.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}

namespace Tavrin::Omber::Common::CanvasUI {

// Shows an asset once it is loaded.
class IAssetAssigner {
public:
    virtual ~IAssetAssigner() = default;
    virtual Tessel::Routine AssignAsset(Dunmore::IAssetSession& assetSession, BrenvaleAssetType type,
                                        std::string assetKey) = 0;
    virtual void Reset() = 0;
};

// A sprite on an image, which is clear until then. The last call counts, whichever is loaded first.
class ImageAssigner final : public Engine::Component, public IAssetAssigner {
public:
    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine AssignAsset(Dunmore::IAssetSession& assetSession, BrenvaleAssetType type,
                                std::string assetKey) override;
    void Reset() override;

private:
    static Tessel::Routine Assign(Engine::Ref<ImageAssigner> self, int call, Dunmore::IAssetSession& assetSession,
                                  BrenvaleAssetType type, std::string assetKey);

    Engine::Ref<Engine::Image> _image;
    int _lastCall = 0;
};

}  // namespace Tavrin::Omber::Common::CanvasUI
