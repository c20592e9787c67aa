#pragma once

#include "assets/loading/AssetAsyncOperation.h"

namespace AssetBundles {

// What an operation loads.
class AsyncLoadedAsset : public BaseLoadedAsset {
public:
    AsyncLoadedAsset(std::shared_ptr<const AssetAsyncOperation> op, int referenceCount) : _op(std::move(op)) {
        ReferenceCount = referenceCount;
    }
    bool IsFinished() const override { return _op->IsDone(); }

protected:
    std::shared_ptr<Engine::AssetSlot> Find(const std::type_info&) override { return _op->Asset(); }
    void ReportMissing(std::string_view type) const override { _op->ReportMissing(type); }

private:
    std::shared_ptr<const AssetAsyncOperation> _op;
};

// A picture, which is to be had as a sprite even when it was loaded as a texture.
class BaseLoadedTexture final : public AsyncLoadedAsset {
public:
    using AsyncLoadedAsset::AsyncLoadedAsset;

protected:
    std::shared_ptr<Engine::AssetSlot> Find(const std::type_info& type) override;

private:
    std::shared_ptr<Engine::AssetSlot> _sprite;  // made of the texture
};

// A battler that was loaded by other means.
class LoadedCharacterAsset final : public BaseLoadedAsset {
public:
    explicit LoadedCharacterAsset(std::shared_ptr<Engine::AssetSlot> asset) : _asset(std::move(asset)) {
        ReferenceCount = 1;
    }
    bool IsFinished() const override { return true; }

protected:
    std::shared_ptr<Engine::AssetSlot> Find(const std::type_info&) override { return _asset; }

private:
    std::shared_ptr<Engine::AssetSlot> _asset;
};

}  // namespace AssetBundles
