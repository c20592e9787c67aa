/*
 * Finds files in a list of sources and keeps one slot for each type and name of a loaded asset.
 * The slots are held weakly, so an asset stays known only while somebody uses it. Slots that
 * failed to load are held in _missing until the end phase, which keeps them from being tried and
 * logged again and again.
 */
#include "engine/assets/Assets.h"

#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/OpenFile.h"

namespace Engine {

LateFile::LateFile(std::string content)
    : beginning(content.substr(0, kBeginning)), isWhole(beginning.size() == content.size()) {
    // Moved only now, after the beginning and its size have been taken from it. Both functions
    // share the one copy.
    const auto all = std::make_shared<const std::string>(std::move(content));
    Read = [all] { return *all; };
    ReadLast = [all](std::size_t bytes) { return all->substr(all->size() - std::min(bytes, all->size())); };
}

std::string LateFile::Take() {
    std::string taken = std::exchange(beginning, {});
    // A beginning that is the whole file is handed out without reading. That works once; a further
    // call goes through Read().
    return std::exchange(isWhole, false) ? taken : Read();
}

std::optional<LateFile> IAssetSource::Find(std::string_view path) {
    auto content = Read(path);
    return content ? std::optional(LateFile(*std::move(content))) : std::nullopt;
}

Assets::Assets(App& app) {
    // Once released, a failed slot that nobody else holds expires, and the next Load() tries
    // again.
    app.At(Phase::End, 0, [this] { _missing.clear(); });
}

void Assets::AddSource(std::shared_ptr<IAssetSource> source) {
    _sources.push_back(std::move(source));
    // The new source may have what was missing, so it needn't wait for the end phase.
    _missing.clear();
}

void Assets::RemoveSource(const IAssetSource& source) {
    std::erase_if(_sources, [&](const auto& entry) { return entry.get() == &source; });
}

std::optional<std::string> Assets::Read(std::string_view path) const {
    // From the last added to the first, so a later source overrides earlier ones.
    for (auto source = _sources.rbegin(); source != _sources.rend(); ++source) {
        if (auto content = (*source)->Read(path)) return content;
    }
    return std::nullopt;
}

std::optional<LateFile> Assets::Find(std::string_view path) const {
    for (auto source = _sources.rbegin(); source != _sources.rend(); ++source) {
        if (auto file = (*source)->Find(path)) return file;
    }
    return std::nullopt;
}

std::shared_ptr<AssetSlot> Assets::Loaded(const std::type_info& type, std::string_view name) const {
    const auto kind = _kinds.find(type);
    if (kind == _kinds.end()) return nullptr;
    const auto known = kind->second.slots.find(name);
    // The entry may outlast its slot; lock() then gives null and the asset is loaded anew.
    return known == kind->second.slots.end() ? nullptr : known->second.lock();
}

std::shared_ptr<AssetSlot> Assets::Load(const std::type_info& type, std::string_view name) {
    return Load(type, name, [&] {
        const Loader& load = _kinds[type].loader;
        // Thrown inside the making, so the other Load() catches and logs it.
        if (!load) throw Exception("nothing loads assets of this type");
        return load(*this, name);
    });
}

// Null only for an empty name. After a failure the caller gets a slot whose asset is null.
std::shared_ptr<AssetSlot> Assets::Load(const std::type_info& type, std::string_view name, Making make) {
    if (name.empty()) return nullptr;
    if (auto slot = Loaded(type, name)) return slot;
    auto slot = std::make_shared<AssetSlot>(std::string(name), nullptr);
    _kinds[type].slots[slot->name] = slot;  // before loading: an asset may name itself
    try {
        slot->asset = make();
    } catch (...) {
        Log::Error("asset \"" + std::string(name) + "\" was not loaded: " + CurrentError()->Text());
        _missing.push_back(slot);
    }
    return slot;
}

void Assets::Forget(FunctionRef<bool(std::type_index type, std::string_view name)> chosen) {
    for (auto& [type, kind] : _kinds) {
        // Holders keep their slots with the assets in them; only the next Load() makes a new one.
        std::erase_if(kind.slots, [&](const auto& entry) { return chosen(type, entry.first); });
    }
}

void Assets::Unload(std::string_view name) {
    for (auto& [type, kind] : _kinds) {
        const auto known = kind.slots.find(name);
        if (known == kind.slots.end()) continue;
        // Unlike Forget(), this empties the slot for everyone who holds it, under each type that
        // has the name.
        if (const auto slot = known->second.lock()) slot->asset = nullptr;
        kind.slots.erase(known);
    }
}

std::optional<std::string> FolderSource::Read(std::string_view path) {
    const std::string file = Files::JoinSafe(_folder, path);
    return Files::Exists(file) ? std::optional(Files::Read(file)) : std::nullopt;
}

std::optional<LateFile> FolderSource::Find(std::string_view path) {
    std::string file = Files::JoinSafe(_folder, path);
    if (!Files::Exists(file)) return std::nullopt;
    std::string beginning = Files::Read(file, LateFile::kBeginning);
    // A full read can't tell whether more follows, so a file of exactly kBeginning bytes counts as
    // not whole and Take() reads it again.
    const bool isWhole = beginning.size() < LateFile::kBeginning;
    return LateFile(
        std::move(beginning), [file] { return Files::Read(file); },
        [file](std::size_t bytes) {
            const OpenFile open(file);
            // Limits the request to the file's size, as the unsigned subtraction below would
            // otherwise wrap round.
            const auto length = std::min<std::uint64_t>(bytes, open.Size());
            return open.Read(open.Size() - length, length);
        },
        isWhole);
}

}  // namespace Engine
