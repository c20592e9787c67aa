#pragma once

#include "assets/SingletonIsBad.h"
#include "assets/loading/BaseAsyncOperation.h"
#include "assets/loading/BaseLoadedAsset.h"

namespace AssetBundles {

// Loads one asset through the asset factory's session. A failure is logged, and leaves it empty.
class AssetAsyncOperation final : public BaseAsyncOperation {
public:
    AssetAsyncOperation(const Tavrin::Omber::SingletonIsBad& sessions, Tavrin::Dunmore::AssetId id,
                        const std::type_info& type)
        : _sessions(sessions), _id(std::move(id)), _type(type) {}

    const std::shared_ptr<Engine::AssetSlot>& Asset() const { return _asset; }
    // Logs why there is none of this type.
    void ReportMissing(std::string_view type) const;

protected:
    Tavrin::Tessel::Routine Prepare() override;

private:
    const Tavrin::Omber::SingletonIsBad& _sessions;
    const Tavrin::Dunmore::AssetId _id;
    const std::type_info& _type;
    std::shared_ptr<Engine::AssetSlot> _asset;
};

// Waits for an asset that another operation loads.
class WaitAssetLoadOperation final : public IAsyncOperation {
public:
    explicit WaitAssetLoadOperation(std::shared_ptr<BaseLoadedAsset> loadedAsset)
        : _loadedAsset(std::move(loadedAsset)) {}

    bool Update() override { return !IsDone(); }
    bool IsDone() const override { return _loadedAsset->IsFinished(); }

private:
    std::shared_ptr<BaseLoadedAsset> _loadedAsset;
};

}  // namespace AssetBundles
