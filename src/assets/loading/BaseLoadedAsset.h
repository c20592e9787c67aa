#pragma once

#include <memory>
#include <typeinfo>

#include "engine/core/TypeName.h"
#include "engine/data/AssetRef.h"

namespace AssetBundles {

// An asset that is loaded or on its way, shared by all who asked for it.
class BaseLoadedAsset {
public:
    virtual ~BaseLoadedAsset() = default;

    // None while it is on its way, when its load has failed, and when it is something else.
    template <class T>
    Engine::AssetRef<T> GetAsset() {
        Engine::AssetRef<T> asset(Find(typeid(T)));
        if (!asset) ReportMissing(Engine::ShortTypeName<T>());
        return asset;
    }
    virtual bool IsFinished() const = 0;

    int ReferenceCount = 0;

protected:
    virtual std::shared_ptr<Engine::AssetSlot> Find(const std::type_info& type) = 0;
    virtual void ReportMissing(std::string_view /*type*/) const {}
};

}  // namespace AssetBundles
