#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/FunctionRef.h"
#include "engine/data/AssetRef.h"

namespace Engine {

// A file of the project that is read when its content is needed: on any thread, as often as need be, and whatever has
// become of its source.
struct LateFile {
    static constexpr std::size_t kBeginning = 1 << 14;

    std::string beginning;                             // as many bytes, or all
    std::function<std::string()> Read;                 // all of it; throws when that fails
    std::function<std::string(std::size_t)> ReadLast;  // as many bytes, or all
    bool isWhole = false;                              // nothing follows the beginning, and it is undamaged

    LateFile(std::string beginning, std::function<std::string()> read, std::function<std::string(std::size_t)> readLast,
             bool isWhole)
        : beginning(std::move(beginning)), Read(std::move(read)), ReadLast(std::move(readLast)), isWhole(isWhole) {}
    // One whose content is at hand.
    LateFile(std::string content);

    // All of it, and the beginning is given away: who keeps the file needn't keep that.
    std::string Take();
    // The same without its beginning.
    LateFile Later() const { return {{}, Read, ReadLast, false}; }
};

// Where assets come from: a folder of loose files, or an open bundle.
class IAssetSource {
public:
    virtual ~IAssetSource() = default;
    // The content of a file, by its path inside the source; none when there is no such file.
    virtual std::optional<std::string> Read(std::string_view path) = 0;
    virtual std::optional<LateFile> Find(std::string_view path);
};

// Loads assets by type and name, and shares them: what is in use is not loaded twice.
class Assets : public AppPart {
public:
    explicit Assets(App& app);

    // Makes an asset of one type from its name. Throws with a text that says what is wrong; Load() adds the name. None:
    // there is nothing to add to what was logged already.
    using Loader = std::function<std::unique_ptr<Asset>(Assets& assets, std::string_view name)>;
    template <class T>
    void AddLoader(Loader loader) {
        _kinds[typeid(T)].loader = std::move(loader);
    }

    // Sources are asked newest first.
    void AddSource(std::shared_ptr<IAssetSource> source);
    void RemoveSource(const IAssetSource& source);
    std::optional<std::string> Read(std::string_view path) const;
    std::optional<LateFile> Find(std::string_view path) const;

    // What can't be loaded is logged with its name, once in a frame, and reads as none.
    template <class T>
    AssetRef<T> Load(std::string_view name) {
        return AssetRef<T>(Load(typeid(T), name));
    }
    std::shared_ptr<AssetSlot> Load(const std::type_info& type, std::string_view name);
    // Made by the caller, if it isn't there yet. It may throw.
    using Making = FunctionRef<std::unique_ptr<Asset>()>;
    std::shared_ptr<AssetSlot> Load(const std::type_info& type, std::string_view name, Making make);
    // None unless somebody has it.
    std::shared_ptr<AssetSlot> Loaded(const std::type_info& type, std::string_view name) const;
    // Whether the log has said in this frame why it is none. One that names itself is none while it is being loaded.
    bool IsMissing(const std::shared_ptr<AssetSlot>& slot) const {
        return std::ranges::find(_missing, slot) != _missing.end();
    }
    // The chosen ones are read anew when they are asked for next. Who holds one keeps it as it was.
    void Forget(FunctionRef<bool(std::type_index type, std::string_view name)> chosen);
    // Whoever holds an asset of this name, of whatever type, has none from now on.
    void Unload(std::string_view name);

private:
    struct NameHash {
        using is_transparent = void;
        std::size_t operator()(std::string_view name) const { return std::hash<std::string_view>()(name); }
    };
    struct Kind {
        Loader loader;
        std::unordered_map<std::string, std::weak_ptr<AssetSlot>, NameHash, std::equal_to<>> slots;
    };

    std::vector<std::shared_ptr<IAssetSource>> _sources;
    std::map<std::type_index, Kind> _kinds;
    std::vector<std::shared_ptr<AssetSlot>> _missing;  // in this frame: a page may name one in many places
};

// A folder of loose files. A path that would leave it throws.
class FolderSource : public IAssetSource {
public:
    explicit FolderSource(std::string folder) : _folder(std::move(folder)) {}
    std::optional<std::string> Read(std::string_view path) override;
    std::optional<LateFile> Find(std::string_view path) override;

private:
    std::string _folder;
};

}  // namespace Engine
