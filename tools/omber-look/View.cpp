#include "omber-look/View.h"

#include "app/Classes.h"
#include "engine/Project.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"
#include "engine/ui/Canvas.h"
#include "sequencer/rehearsal/Rehearsal.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace Look {
namespace {

constexpr std::string_view kTemplate = ".template.json", kScene = ".scene.json";

// The folder above a file that holds the project's own file; the file's folder when there is none.
fs::path ProjectOf(const fs::path& file) {
    for (fs::path folder = file.parent_path();; folder = folder.parent_path()) {
        if (fs::exists(folder / "project.json")) return folder;
        if (folder == folder.parent_path()) return file.parent_path();
    }
}

struct LanguageRow {
    std::string_view code, name;
};
constexpr LanguageRow kLanguages[] = {
    {"en", "English"},
    {"ja", "Japanese"},
    {"ko", "Korean"},
    {"zh_CN", "Chinese (Simplified)"},
    {"zh_TW", "Chinese (Traditional)"},
    {"zh", "Chinese"},
};

}  // namespace

std::optional<std::string> FollowedFolder::Read(std::string_view path) {
    auto content = FolderSource::Read(path);
    std::error_code error;
    if (content) _read[_folder / path] = fs::last_write_time(_folder / path, error);
    return content;
}

bool FollowedFolder::HaveChanged() {
    for (const auto& [path, time] : _read) {
        std::error_code error;
        // While it is being written it may be missing for a moment.
        if (fs::last_write_time(path, error) == time || error) continue;
        _read.clear();
        return true;
    }
    return false;
}

View::View(App& app, const fs::path& file, fs::path baked) : _app(app) {
    const fs::path path = fs::absolute(file).lexically_normal();
    if (!fs::is_regular_file(path)) throw Exception("there is no file " + file.string());
    _content = ProjectOf(path);
    _name = path.lexically_relative(_content).string();
    _isScene = _name.ends_with(kScene);
    if (!_isScene && !_name.ends_with(kTemplate)) {
        throw Exception(file.string() + " is neither a *.template.json nor a *.scene.json");
    }
    _name.resize(_name.size() - (_isScene ? kScene : kTemplate).size());

    if (baked.empty()) baked = _content.parent_path() / "build" / _content.filename();
    if (!fs::exists(baked)) Log::Warning("there is no baked art in " + baked.string() + ": run omber-pack");
    Assets& assets = app.Part<Assets>();
    assets.AddSource(std::make_shared<FolderSource>(baked.string()));
    _source = std::make_shared<FollowedFolder>(_content);
    assets.AddSource(_source);
    OpenProject(app, Tavrin::Omber::RegisterGame);
}

void View::SetLanguage(const std::string& language) {
    Localization& localization = _app.Part<Localization>();
    std::string_view name = language;
    for (const LanguageRow& row : kLanguages) {
        if (!language.starts_with(row.code)) continue;
        name = row.name;
        if (localization.IsSupported(name)) break;
    }
    if (!localization.IsSupported(name)) Log::Warning("the project has no texts in " + std::string(name));
    localization.SetLanguage(name);
}

void View::Load() {
    for (const Ref<SceneObject>& object : std::exchange(_shown, {})) Destroy(object.Get());

    const std::string path = _name + std::string(_isScene ? kScene : kTemplate);
    const auto text = _app.Part<Assets>().Read(path);
    if (!text) throw Exception("there is no file " + path);
    const auto file = _isScene ? ReadSceneFile(*text, _name) : ReadTemplate(*text, _name);

    if (!_skill.empty()) {
        Assets& assets = _app.Part<Assets>();
        SceneObject* stage = Instantiate(assets.Load<Template>("scenes/rehearsal"));
        _shown = {stage};
        const bool isEnemy = fs::path(_name).filename().string().starts_with('e');
        Rehearse(*stage, file->Root(), _skill, isEnemy, assets);
        return;
    }

    // A part of a page needs a canvas to stand on.
    SceneObject* canvas = nullptr;
    if (file->Root().Rect() && !file->Root().Get<Canvas>()) {
        canvas = SceneObject::Create("Canvas", nullptr, Space::Rect);
        canvas->AddComponent<Canvas>();
        canvas->AddComponent<CanvasScaler>()->SetMode(ScaleMode::Expand);
    }
    SceneObject* root = Instantiate(&file->Root(), {.parent = canvas});
    root->SetActive(true);
    _shown = {canvas, root};
    if (_isScene) {
        for (SceneObject* object : std::vector(root->Children())) {
            object->SetParent(nullptr);
            _shown.emplace_back(object);
        }
    }
    Place();
}

// What stands in the world without a camera gets one that sees all of it.
void View::Place() {
    Scenes& scenes = _app.Part<Scenes>();
    if (scenes.Find<Camera>()) return;
    Box3 all;
    for (const Renderer* renderer : scenes.FindAll<Renderer>()) {
        const Box3 bounds = renderer->Bounds();
        if (!renderer->IsActiveAndEnabled() || bounds.extents == Vector3()) continue;
        if (all.extents == Vector3()) {
            all = bounds;
        } else {
            all.Grow(bounds);
        }
    }
    auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    _shown.emplace_back(&camera->Object());
    camera->background = Color(0.23f, 0.14f, 0.38f, 1);
    if (all.extents == Vector3()) return;
    const Vector2 screen = _app.Part<Screen>().Size();
    camera->halfHeight = 1.1f * std::max(all.extents.y, all.extents.x * screen.y / screen.x);
    camera->Transform().SetPosition({all.centre.x, all.centre.y, all.Min().z - 10});
}

void View::Follow() {
    constexpr double kPause = 0.3;
    const double now = _app.Clock().RealTime();
    if (now < _nextCheck) return;
    _nextCheck = now + kPause;
    if (!_source->HaveChanged()) return;
    try {
        Load();
        Log::Information("loaded again");
    } catch (...) {
        Log::Error(CurrentError()->Text());
    }
}

}  // namespace Look
