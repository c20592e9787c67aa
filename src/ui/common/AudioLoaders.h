#pragma once

#include <map>
#include <memory>
#include <string>

#include "assets/AssetFactory.h"
#include "assets/IAudioClipLoader.h"

namespace Engine {
class Assets;
}

namespace Tavrin::Omber::Common::Audio {

// Finds sounds that the asset factory has loaded before; for all others it asks somebody else, if there is one.
class AssetFactoryAudioLoader final : public IAudioClipLoader {
public:
    AssetFactoryAudioLoader(AssetFactory& factory, BrenvaleAssetType assetType,
                            std::shared_ptr<IAudioClipLoader> others = nullptr)
        : _factory(factory), _assetType(assetType), _others(std::move(others)) {}
    Engine::AssetRef<Engine::AudioClip> GetClip(std::string_view audioKey) override;

private:
    AssetFactory& _factory;
    BrenvaleAssetType _assetType;
    std::shared_ptr<IAudioClipLoader> _others;
};

// Finds sounds by their own names among the game's files. What is missing is logged once.
class SoundFiles final : public IAudioClipLoader {
public:
    explicit SoundFiles(Engine::Assets& assets) : _assets(assets) {}
    Engine::AssetRef<Engine::AudioClip> GetClip(std::string_view audioKey) override;

private:
    Engine::Assets& _assets;
    // So that they aren't read again: what is missing, and what is so short that it must be heard at once.
    std::map<std::string, Engine::AssetRef<Engine::AudioClip>, std::less<>> _kept;
};

}  // namespace Tavrin::Omber::Common::Audio
