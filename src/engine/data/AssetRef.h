#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/data/Fields.h"

namespace Engine {

// Something that was loaded and is shared: a texture, a sprite, a clip, a template.
class Asset {
public:
    virtual ~Asset() = default;
};

// One loaded asset, for as long as somebody refers to it. Unloading empties the slot, and every reference reads none.
struct AssetSlot {
    std::string name;  // as it was asked for: "name", "bundle:name" or "res:path"
    std::unique_ptr<Asset> asset;
};

[[noreturn]] void ThrowUnloaded(std::string_view type, const AssetSlot* slot);

// A member that names an asset. Data gives the name; the member's type says what is loaded. Using one that isn't there
// throws, as with Ref.
template <class T>
class AssetRef {
public:
    AssetRef() = default;
    AssetRef(std::nullptr_t) {}
    explicit AssetRef(std::shared_ptr<AssetSlot> slot) : _slot(std::move(slot)) {}
    // An asset made by the program itself.
    explicit AssetRef(std::unique_ptr<T> asset, std::string name = {})
        : _slot(std::make_shared<AssetSlot>(std::move(name), std::move(asset))) {}

    T* Get() const { return _slot ? dynamic_cast<T*>(_slot->asset.get()) : nullptr; }
    T* operator->() const {
        T* const asset = Get();
        if (!asset) [[unlikely]]
            ThrowUnloaded(ShortTypeName<T>(), _slot.get());
        return asset;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    const std::shared_ptr<AssetSlot>& Slot() const { return _slot; }
    friend bool operator==(const AssetRef& a, const AssetRef& b) { return a.Get() == b.Get(); }

private:
    std::shared_ptr<AssetSlot> _slot;
};

template <class T>
struct TypeRecordOf<AssetRef<T>> {
    static const TypeRecord& Record() {
        static constexpr AssetAccess access{
            .type = &typeid(T),
            .get = [](const void* ref) { return static_cast<const AssetRef<T>*>(ref)->Slot(); },
            .set =
                [](void* ref, std::shared_ptr<AssetSlot> slot) {
                    *static_cast<AssetRef<T>*>(ref) = AssetRef<T>(std::move(slot));
                }};
        static constexpr TypeRecord record{
            .kind = FieldKind::Asset, .name = ShortTypeName<T>(), .assign = Assigner<AssetRef<T>>(), .asset = &access};
        return record;
    }
};

}  // namespace Engine
