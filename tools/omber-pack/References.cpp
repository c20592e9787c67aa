#include "omber-pack/References.h"

#include <algorithm>

#include "app/Classes.h"
#include "battle/model/headless/BattleContent.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/text/LocalizedText.h"
#include "omber-pack/Jobs.h"
#include "omber-pack/Texts.h"
#include "quest/interaction/SceneObjectInteractionPoint.h"
#include "ui/common/SimpleUIPlayers.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Engine;
using Tavrin::Omber::QuestSceneView::SceneObjectInteractionPoint;

// The project's files, and which of them were read.
class Recorder final : public IAssetSource {
public:
    explicit Recorder(const ProjectFiles& files) : _files(files) {}

    std::optional<std::string> Read(std::string_view path) override {
        const auto file = _files.find(std::string(path));
        if (file == _files.end()) return std::nullopt;
        std::string content = ReadFile(file->second);
        if (path.ends_with(".json")) texts.emplace(path, content);
        read.insert(file->first);
        return content;
    }

    std::set<std::string> read;
    std::map<std::string, std::string> texts;

private:
    const ProjectFiles& _files;
};

// Where a name stands in one of the texts: "pages/home.template.json:12: ".
std::string PlaceOf(const std::string& name, const std::map<std::string, std::string>& texts) {
    const std::string quoted = '"' + name + '"';
    for (const auto& [path, text] : texts) {
        const std::size_t at = text.find(quoted);
        if (at == std::string::npos) continue;
        return path + ":" + std::to_string(std::count(text.begin(), text.begin() + at, '\n') + 1) + ": ";
    }
    return "";
}

void Load(App& app, const ProjectAsset& asset) {
    Assets& assets = app.Part<Assets>();
    if (asset.isScene) {
        ReadSceneFile(assets.Read(asset.files.front()).value(), asset.name);
    } else if (asset.type) {
        assets.Load(*asset.type, asset.name);
    }
}

// What a page says, in whatever file it is written, and how it sounds.
void CheckPage(App& app, const ProjectAsset& asset, const Texts& texts, const Recorder& recorder,
               std::set<std::string>& faults) {
    if (!asset.type || *asset.type != typeid(Template)) return;
    const auto page = app.Part<Assets>().Load<Template>(asset.name);
    if (!page) return;
    for (const SimpleUIAudioPlayer* const sound : page->Root().GetAllInChildren<SimpleUIAudioPlayer>(true)) {
        app.Part<Assets>().Load<AudioClip>(sound->audioName);
    }
    const auto find = [&](const std::string& term) {
        const std::string* const said = texts.Find(term, "English");
        if (!said) faults.insert(PlaceOf(term, recorder.texts) + "there is no text \"" + term + "\"");
        return said;
    };
    for (const auto* const thing : page->Root().GetAllInChildren<SceneObjectInteractionPoint>(true)) {
        if (const std::string term = thing->DescriptionTerm(); !term.empty()) find(term);
    }
    for (const LocalizedText* const text : page->Root().GetAllInChildren<LocalizedText>(true)) {
        const std::string& term = text->Term();
        if (term.empty()) continue;
        const std::string* const said = find(term);
        if (!said) continue;
        // The page has a sample of each value that the game will put there.
        const auto* const samples = text->Get<LocalizedParams>();
        const std::string filled = samples ? samples->Fill(*said) : *said;
        if (const std::size_t place = filled.find("{["); place != filled.npos) {
            faults.insert(Format("{0}nothing is called \"{1}\" that could stand in \"{2}\"",
                                 PlaceOf(term, recorder.texts),
                                 filled.substr(place + 2, filled.find("]}", place) - place - 2), term));
        }
    }
}

}  // namespace

References FollowReferences(const ProjectFiles& files, const std::vector<ProjectAsset>& assets,
                            const fs::path& content) {
    References references;
    std::map<std::string, std::string> bundleOf;
    std::set<std::string> named;  // by code alone, while scenes are shown: sounds, and pages with all that they need
    for (const ProjectAsset& asset : assets) {
        for (const std::string& file : asset.files) bundleOf[file] = asset.bundle;
        if (asset.type && *asset.type == typeid(AudioClip)) named.insert(asset.bundle);
    }

    App app;
    app.Install<Paths>(std::make_unique<PassingPaths>());
    Assets& loaded = app.Part<Assets>();
    loaded.AddSource(std::make_shared<FolderSource>(content.string()));  // for project.json
    const auto recorder = std::make_shared<Recorder>(files);
    loaded.AddSource(recorder);
    OpenProject(app, Tavrin::Omber::RegisterGame);
    Tavrin::Omber::AddGameLoaders(app);

    const Texts texts(content / "texts", [](const std::string&) {});  // its faults are told with the tables
    std::vector<std::string> lines;
    const Log::Listener listener([&](LogLevel level, std::string_view line) {
        if (level == LogLevel::Error) lines.emplace_back(line);
    });
    for (const ProjectAsset& asset : assets) {
        loaded.Forget([](std::type_index, std::string_view) { return true; });
        recorder->read.clear();
        recorder->texts.clear();
        lines.clear();
        try {
            Load(app, asset);
            CheckPage(app, asset, texts, *recorder, references.faults);
        } catch (...) {
            lines.push_back(asset.files.front() + ": " + CurrentError()->Text());
        }
        for (const std::string& file : recorder->read) {
            if (bundleOf[file] != asset.bundle) references.bundles[asset.bundle].insert(bundleOf[file]);
            if (asset.files.front().starts_with("pages/")) named.insert(bundleOf[file]);
        }
        for (const std::string& line : lines) {
            constexpr std::string_view kMissing = "asset \"";
            std::string place;
            if (line.starts_with(kMissing)) {
                place = PlaceOf(line.substr(kMissing.size(), line.find('"', kMissing.size()) - kMissing.size()),
                                recorder->texts);
            }
            references.faults.insert(place + line);
        }
    }

    // Nobody loads them ahead: they lie open beside the scenes.
    for (const ProjectAsset& asset : assets) {
        if (!asset.isScene) continue;
        references.bundles[asset.bundle].insert(named.begin(), named.end());
        references.bundles[asset.bundle].erase(asset.bundle);
    }

    BattleModel::BattleContent rules(content);
    for (const ProjectAsset& asset : assets) {
        if (!asset.files.front().starts_with("battlers/")) continue;
        try {
            rules.Authored(fs::path(asset.files.front()).stem());
        } catch (...) {
            references.faults.insert(CurrentError()->Text());
        }
    }
    return references;
}

}  // namespace Pack
