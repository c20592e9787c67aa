#pragma once

#include "assets/bundles/IAssetSession.h"
#include "engine/core/App.h"

namespace Tavrin::Omber {

// The assets as people write them, for a program that is started on folders: nothing has to be packed.
class LooseAssetLoader final : public Dunmore::IAssetLoader {
public:
    explicit LooseAssetLoader(Engine::App& app) : _app(app) {}
    std::shared_ptr<Dunmore::IAssetSession> CreateSession() override;
    void Dispose() override {}

private:
    Engine::App& _app;
};

}  // namespace Tavrin::Omber
