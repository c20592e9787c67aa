#include "omber-pack/Bundles.h"

#include <algorithm>
#include <ostream>

#include "assets/bundles/NetworkBundleSource.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/BundleManifest.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/text/Format.h"
#include "omber-pack/Jobs.h"
#include "omber-pack/References.h"
#include "serialization/StoredSequence.h"
#include "server/game/World.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Engine;
using Tavrin::Dunmore::BundleNameToFileName;

// Changes with the way bundles are written.
constexpr std::string_view kVersion = "4";
constexpr const char* kManifest = "Manifest";
// All that the game needs is downloaded at its first start.
constexpr const char* kTag = "stage_1";

// Bundles by name, each with its assets.
using Contents = std::map<std::string, std::vector<const ProjectAsset*>>;

// Bodies and talks go with their timelines packed, talks also with the lists of what they call for.
std::string ContentOf(const std::string& path, const fs::path& source) {
    std::string content = ReadFile(source);
    const bool isBody = path.starts_with("bodies/") && path.ends_with(".template.json");
    if (!isBody && !path.ends_with(".sequence.json")) return content;
    try {
        if (isBody) return StoredSequence::PackTemplate(content, {.file = path, .strict = true});
        Kyrra::KSequenceAsset sequence = StoredSequence::Read(content, {.file = path, .strict = true});
        StoredSequence::ListReferences(sequence);
        return StoredSequence::Write(sequence);
    } catch (const Exception&) {
        return content;  // what is wrong with it is among the faults already
    }
}

void AddBundle(Jobs& jobs, const std::string& name, const std::vector<const ProjectAsset*>& assets,
               const ProjectFiles& files) {
    BundleTable table{.name = name};
    std::vector<fs::path> sources;
    Key key = Key().Add(kVersion);
    for (const ProjectAsset* asset : assets) {
        (asset->isScene ? table.scenes : table.assets).insert(asset->names.begin(), asset->names.end());
        for (const std::string& file : asset->files) {
            table.files.push_back({.path = file});
            sources.push_back(files.at(file));
            key.Add(ReadFile(sources.back()));
        }
    }
    key.Add(WriteJson(table));
    jobs.Add(BundleNameToFileName(name), key, [table, sources](const fs::path& path) {
        std::vector<std::string> contents;
        for (std::size_t i = 0; i < sources.size(); ++i) {
            contents.push_back(ContentOf(table.files[i].path, sources[i]));
        }
        WriteFile(path, WriteBundle(table, contents));
    });
}

void AddManifest(Jobs& jobs, const Contents& bundles, const References& references) {
    BundleManifest manifest;
    for (const auto& [name, assets] : bundles) {
        const auto needed = references.bundles.find(name);
        auto& entry = manifest.bundles.emplace_back(name);
        if (needed != references.bundles.end()) entry.dependencies.assign(needed->second.begin(), needed->second.end());
    }
    const std::string text = WriteJson(manifest);
    jobs.Add(BundleNameToFileName(kManifest), Key().Add(kVersion).Add(text), [text](const fs::path& path) {
        const BundleTable table{
            .name = kManifest, .files = {{.path = "manifest.json"}}, .assets = {{"manifest", "manifest"}}};
        WriteFile(path, WriteBundle(table, {text}));
    });
}

// Two names that give one file would replace each other on every device.
void CheckNames(const Contents& bundles) {
    std::map<std::string, std::string> names{{BundleNameToFileName(kManifest), kManifest}};
    for (const auto& [name, assets] : bundles) {
        const auto [other, isNew] = names.emplace(BundleNameToFileName(name), name);
        if (!isNew) throw Exception("the bundles \"" + other->second + "\" and \"" + name + "\" have one file");
    }
}

// For servers: which group each bundle belongs to. Nothing comes with the program itself.
void WriteList(const fs::path& folder, const Contents& bundles) {
    struct Entry {
        std::string name, tag;
        void Fields(FieldVisitor& v) {
            v("name", name);
            v("tag", tag);
        }
    };
    std::vector<Entry> entries{{kManifest, kTag}};
    for (const auto& [name, assets] : bundles) entries.push_back({name, kTag});
    WriteFile(folder / "bundles.json", WriteJson(entries));
}

// Of all files below a folder but one: by their sizes and ages.
std::string StateOf(const fs::path& folder, const fs::path& without = {}) {
    std::vector<std::string> files;
    for (auto file = fs::recursive_directory_iterator(folder); file != fs::recursive_directory_iterator(); ++file) {
        if (file->path() != without && file->is_regular_file()) {
            files.push_back(Format("{0} {1} {2}", file->path().string(), file->file_size(),
                                   file->last_write_time().time_since_epoch().count()));
        }
    }
    std::ranges::sort(files);
    Key key;
    for (const std::string& file : files) key.Add(file);
    return key.Text();
}

// What the server reads beside the tables and levels that were packed before.
std::size_t CheckServer(const fs::path& content, const fs::path& output, std::ostream& report) {
    if (!fs::exists(content / "server")) return 0;
    const StandIn::World world(content.string(), output.string(), "");
    for (const std::string& fault : world.faults) report << fault << "\n";
    return world.faults.size();
}

}  // namespace

int PackBundles(const fs::path& content, const fs::path& output, std::ostream& report) {
    const fs::path folder = output / "AssetBundles", stateFile = folder / "state.txt";
    fs::create_directories(folder);
    // This program knows the classes, so it is among what the bundles come from.
    const std::string sources =
        Format("{0} {1} ", fs::last_write_time("/proc/self/exe").time_since_epoch().count(), StateOf(content));
    if (fs::exists(stateFile) && ReadFile(stateFile) == sources + StateOf(output, stateFile)) {
        report << "bundles: nothing has changed\n";
        return 0;
    }

    const ProjectFiles files = FindProjectFiles(content, output);
    const std::vector<ProjectAsset> assets = FindAssets(files);
    const References references = FollowReferences(files, assets, content);
    for (const std::string& fault : references.faults) report << fault << "\n";

    Contents bundles;
    for (const ProjectAsset& asset : assets) bundles[asset.bundle].push_back(&asset);
    CheckNames(bundles);
    Jobs jobs(folder);
    for (const auto& [name, packed] : bundles) AddBundle(jobs, name, packed, files);
    AddManifest(jobs, bundles, references);
    const int made = jobs.Run();
    WriteList(folder, bundles);
    const std::size_t faults = references.faults.size() + CheckServer(content, output, report);
    if (faults == 0) WriteFile(stateFile, sources + StateOf(output, stateFile));
    report << "bundles: " << made << " of " << bundles.size() + 1 << " made\n";
    return static_cast<int>(faults);
}

}  // namespace Pack
