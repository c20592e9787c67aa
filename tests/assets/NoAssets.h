/*
 * Lets a test hand over a session with no loader behind it. Asking for a template gives a ready
 * false, while loads, scenes and child sessions give null, so a test whose code waits on one of
 * these has to override it.
 */
#pragma once

#include "assets/bundles/IAssetSession.h"

// An asset session for those who load nothing. Others override what they load.
struct NoAssets : Tavrin::Dunmore::IAssetSession {
    using Slot = std::shared_ptr<Engine::AssetSlot>;
    using Scene = std::shared_ptr<Engine::SceneLoad>;
    using AssetId = Tavrin::Dunmore::AssetId;

    Tavrin::Tessel::MonadPtr<Slot> LoadAsset(const AssetId&, const std::type_info&) override { return nullptr; }
    Tavrin::Tessel::MonadPtr<bool> HasTemplate(const AssetId&) override { return Tavrin::Tessel::Monad::Of(false); }
    Tavrin::Tessel::MonadPtr<Scene> LoadSceneAsync(const AssetId&, Engine::SceneMode) override { return nullptr; }
    Tavrin::Tessel::MonadPtr<Tavrin::Tessel::None> LoadScene(const AssetId&, Engine::SceneMode) override {
        return nullptr;
    }
    std::shared_ptr<IAssetSession> CreateChild() override { return nullptr; }
    void Release() override {}
};
