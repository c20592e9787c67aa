/*
 * Shows one template or scene file in the app and shows it again when something it was read from
 * is saved. The constructor sets up the sources and the project; Load then reads the file and
 * hands it to Show, which replaces the objects on the screen. Follow, which the caller has to call
 * again and again, asks both folders for changes and calls Load. Step runs in each update and
 * repeats the motion, clip or trigger named by _played. The objects in _shown are shared by all of
 * this, and the first of them is the root that is played.
 */
#include "omber-look/View.h"

#include <algorithm>
#include <atomic>
#include <set>

#include "app/Classes.h"
#include "app/samples/SamplePages.h"
#include "engine/Project.h"
#include "engine/anim/Animator.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"
#include "engine/ui/Canvas.h"
#include "sequencer/rehearsal/Rehearsal.h"
#include "serialization/StoredSequence.h"
#include "ui/common/SimpleUIBase.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace Look {
namespace {

constexpr std::string_view kTemplate = ".template.json", kScene = ".scene.json";

// The folder above a file that holds the project's own file; the file's folder when there is none.
fs::path ProjectOf(const fs::path& file) {
    for (fs::path folder = file.parent_path();; folder = folder.parent_path()) {
        if (fs::exists(folder / "project.json")) return folder;
        // The topmost folder is its own parent, which ends the search.
        if (folder == folder.parent_path()) return file.parent_path();
    }
}

struct LanguageRow {
    std::string_view code, name;
};
// The order matters, since SetLanguage takes the rows by how a code begins: "zh" also fits
// "zh_TW", so it has to come after the longer codes, as what is left when the project lacks them.
constexpr LanguageRow kLanguages[] = {
    {"en", "English"},
    {"ja", "Japanese"},
    {"ko", "Korean"},
    {"zh_CN", "Chinese (Simplified)"},
    {"zh_TW", "Chinese (Traditional)"},
    {"zh", "Chinese"},
};

// What motions wait for, by its name.
std::optional<SimpleUIBase::TriggerType> TriggerOf(std::string_view name) {
    const auto value = NamesOf(SimpleUIBase::TriggerType()).ValueOf(name);
    return value ? std::optional(SimpleUIBase::TriggerType(*value)) : std::nullopt;
}

}  // namespace

// Gives no time when the file can't be asked, for instance because it is missing, and doesn't
// throw.
std::optional<FollowedFolder::Time> FollowedFolder::TimeOf(const std::string& path) const {
    std::error_code error;
    const Time time = fs::last_write_time(_folder / path, error);
    return error ? std::nullopt : std::optional(time);
}

// Before reading: what is saved meanwhile is seen later.
void FollowedFolder::Note(std::string_view path) {
    // A file that isn't there is noted too, without a time, so it counts as changed as soon as it
    // appears.
    const std::string name(path);
    _read[name] = TimeOf(name);
}

std::optional<std::string> FollowedFolder::Read(std::string_view path) {
    Note(path);
    return FolderSource::Read(path);
}

std::optional<LateFile> FollowedFolder::Find(std::string_view path) {
    Note(path);
    return FolderSource::Find(path);
}

void FollowedFolder::TakeChanged(std::vector<std::string>& paths) {
    for (auto& [path, time] : _read) {
        const std::optional<Time> now = TimeOf(path);
        // While it is being written it may be missing for a moment.
        if (!now || now == time) continue;
        // The new time is kept so that one save is reported once. A file that is missing keeps its
        // old time and is compared again at the next call.
        time = now;
        paths.push_back(path);
    }
}

View::View(App& app, const fs::path& file, fs::path baked) : _app(app) {
    const fs::path path = fs::absolute(file).lexically_normal();
    if (!fs::is_regular_file(path)) throw Exception("there is no file " + file.string());
    _content = ProjectOf(path);
    // With project.json in /game/content, the file /game/content/ui/Shop.template.json gets the
    // name "ui/Shop" once its ending is cut off below. Read puts the ending back.
    _name = path.lexically_relative(_content).string();
    _isScene = _name.ends_with(kScene);
    if (!_isScene && !_name.ends_with(kTemplate)) {
        throw Exception(file.string() + " is neither a *.template.json nor a *.scene.json");
    }
    _name.resize(_name.size() - (_isScene ? kScene : kTemplate).size());

    // For /game/content this is /game/build/content.
    if (baked.empty()) baked = _content.parent_path() / "build" / _content.filename();
    if (!fs::exists(baked)) Log::Warning("there is no baked art in " + baked.string() + ": run tools/bake");
    Assets& assets = app.Part<Assets>();
    // Both folders become sources before the project is opened, and both are kept, because Follow
    // asks them later which of the files they have read are new.
    _baked = std::make_shared<FollowedFolder>(baked);
    assets.AddSource(_baked);
    _written = std::make_shared<FollowedFolder>(_content);
    assets.AddSource(_written);
    OpenProject(app, Tavrin::Omber::RegisterGame);
    Tavrin::Omber::AddGameLoaders(app);
    // The app keeps this pointer, so the view must stay in its place for as long as the app
    // updates.
    app.At(Phase::Update, 0, [this] { Step(); });
}

// Takes a code such as "ja" or the name of a language itself; a text that no row fits is used as a
// name. For "zh_TW" without support the search goes on to "Chinese". A language that isn't
// supported is still set, after a warning.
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

std::unique_ptr<Template> View::Read() const {
    const std::string path = _name + std::string(_isScene ? kScene : kTemplate);
    const auto text = _app.Part<Assets>().Read(path);
    if (!text) throw Exception("there is no file " + path);
    return _isScene ? ReadSceneFile(*text, _name) : ReadTemplate(*text, _name);
}

// Reads the file again and tells whether that went without errors. Errors that are only logged
// count as much as an exception, which is logged here while the listener still counts. The first
// file is shown even with errors, as there is no earlier page to keep, but the result is false
// then too.
bool View::Load() {
    std::atomic<int> faults = 0;
    std::unique_ptr<Template> file;
    {
        const Log::Listener listener([&](LogLevel level, std::string_view) { faults += level == LogLevel::Error; });
        _app.Part<Localization>().ReloadSources();
        try {
            file = Read();
        } catch (...) {
            Log::Error(CurrentError()->Text());
        }
    }
    const bool isFirst = _shown.empty();
    if (file && (isFirst || faults == 0)) Show(std::move(file));
    return faults == 0;
}

void View::Show(std::unique_ptr<Template> file) {
    // The code of a page works on its objects, so it has to go before they do.
    _code.Clear();
    for (const Ref<SceneObject>& object : std::exchange(_shown, {})) Destroy(object.Get());

    if (!_played.empty() && !file->Root().Rect()) {
        Assets& assets = _app.Part<Assets>();
        SceneObject* stage = Instantiate(assets.Load<Template>("scenes/rehearsal"));
        // The stage is noted before the rehearsal is prepared, so the next Show removes it
        // whatever happens below. A packed skill has to be put into the body first, since Rehearse
        // is given that same body.
        _shown = {stage};
        if (_isPacked) TakePackedSkill(file->Root());
        const bool isEnemy = fs::path(_name).filename().string().starts_with('e');
        Rehearse(*stage, file->Root(), _played, isEnemy, assets);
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
    // The root has to come first, because PlayOnce, AnimationWith and KnownClips look only there.
    _shown = {root, canvas};
    if (_isScene) {
        // The children of a scene's root move to the top level. The loop needs a copy, as
        // SetParent changes the list it would walk through. Each child is noted by itself, since
        // it no longer goes away with the root.
        for (SceneObject* object : std::vector(root->Children())) {
            object->SetParent(nullptr);
            _shown.emplace_back(object);
        }
    }
    Place();
    const auto* page = Tavrin::Omber::FindSamplePage(_name);
    if (page) _code.Add(page->run(_app, *root));
    // The next Step plays at once instead of waiting for the rest of the page before.
    _rest = 0;
    if (!_played.empty() && !TriggerOf(_played) && !AnimationWith(_played))
        Log::Error(_name + " has no clip \"" + _played + "\"" + KnownClips());
}

void View::TakePackedSkill(SceneObject& body) const {
    const SceneObject* object = body.FindChild(_played);
    auto* skill = object ? object->Get<Kyrra::KSequence>() : nullptr;
    if (!skill) return;  // the rehearsal tells which there are
    // For the body "bodies/e12" and the skill "attack" this is "timelines/e12/attack.json".
    const std::string path = "timelines/" + fs::path(_name).filename().string() + "/" + _played + ".json";
    const auto text = _app.Part<Assets>().Read(path);
    if (!text) throw Exception("there is no file " + path + ": run omber-pack timelines");
    skill->LoadFromAsset(StoredSequence::Read(*text, {.file = path, .strict = true}));
}

// What stands in the world without a camera gets one that sees all of it.
void View::Place() {
    Scenes& scenes = _app.Part<Scenes>();
    // A camera that the file brings along is left as it is.
    if (scenes.Find<Camera>()) return;
    Box3 all;
    for (const Renderer* renderer : scenes.FindAll<Renderer>()) {
        const Box3 bounds = renderer->Bounds();
        if (!renderer->IsActiveAndEnabled() || bounds.extents == Vector3()) continue;
        // Extents of zero mean that nothing has been taken yet. Growing the empty box instead
        // would draw the origin into the view.
        if (all.extents == Vector3()) {
            all = bounds;
        } else {
            all.Grow(bounds);
        }
    }
    auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    // Noted like the other objects, or the next Place would find this camera and keep its old
    // view.
    _shown.emplace_back(&camera->Object());
    camera->background = Color(0.23f, 0.14f, 0.38f, 1);
    if (all.extents == Vector3()) return;
    const Vector2 screen = _app.Part<Screen>().Size();
    // Extents of 8 x 3 on a screen of 1600 x 900 need max(3, 8 * 900 / 1600) = 4.5 for the width
    // to fit, and 4.95 with the margin of a tenth.
    camera->halfHeight = 1.1f * std::max(all.extents.y, all.extents.x * screen.y / screen.x);
    camera->Transform().SetPosition({all.centre.x, all.centre.y, all.Min().z - 10});
}

// Page code goes on in each update, even when nothing is to be played. A motion of 2 seconds
// starts again after 2.7.
void View::Step() {
    _code.Resume(_app.Clock().Delta());
    _rest -= _app.Clock().Delta();
    if (_played.empty() || _rest > 0) return;
    constexpr float kRest = 0.7f;  // to see where it has led
    _rest = PlayOnce() + kRest;
}

// Starts what _played names and returns how long it takes. A trigger comes before a clip of the
// same name, and of several motions the longest counts. When nothing is found the result is 0, so
// Step tries again after its pause.
float View::PlayOnce() const {
    float seconds = 0;
    SceneObject* const root = _shown.empty() ? nullptr : _shown.front().Get();
    if (const auto trigger = TriggerOf(_played); trigger && root) {
        for (SimpleUIBase* motion : root->GetAllInChildren<SimpleUIBase>()) {
            motion->DoAction(*trigger);
            seconds = std::max(seconds, motion->GetDuration());
        }
    } else if (SimpleAnimation* const animation = AnimationWith(_played)) {
        animation->Play(_played);
        seconds = animation->clips[_played]->length;
    }
    return seconds;
}

SimpleAnimation* View::AnimationWith(const std::string& clip) const {
    SceneObject* const root = _shown.empty() ? nullptr : _shown.front().Get();
    if (!root) return nullptr;
    for (SimpleAnimation* animation : root->GetAllInChildren<SimpleAnimation>(true)) {
        const auto found = animation->clips.find(clip);
        // An entry without a clip is passed over, so PlayOnce can ask the clip for its length.
        if (found != animation->clips.end() && found->second) return animation;
    }
    return nullptr;
}

// Makes the end of an error message, such as "; it has idle, walk", or nothing when there are no
// clips. It takes the first shown object without asking, so it may only be called once Show has
// filled _shown.
std::string View::KnownClips() const {
    std::string names;
    std::set<std::string> known;
    for (SimpleAnimation* animation : _shown.front()->GetAllInChildren<SimpleAnimation>(true)) {
        for (const auto& [name, clip] : animation->clips) {
            if (known.insert(name).second) names += (names.empty() ? "; it has " : ", ") + name;
        }
    }
    return names;
}

bool View::Follow() {
    constexpr double kPause = 0.1;
    const double now = _app.Clock().RealTime();
    // Asking for the times of all files is limited to once in a tenth of a second, however often
    // this is called.
    if (now < _nextCheck) return false;
    _nextCheck = now + kPause;
    std::vector<std::string> changed;
    _written->TakeChanged(changed);
    _baked->TakeChanged(changed);
    if (changed.empty()) return false;

    // Pictures and sounds take long to read; those that nobody has touched stay.
    _app.Part<Assets>().Forget([&](std::type_index type, std::string_view name) {
        // Returning true lets an asset go. A changed "art/ui/button.pixels" contains
        // "/ui/button.", so the picture "ui/button" is read again; the slash and the dot keep
        // "ui/button2" out of it.
        if (type != typeid(Texture) && type != typeid(AudioClip)) return true;
        return std::ranges::any_of(
            changed, [&](const std::string& path) { return path.contains("/" + std::string(name) + "."); });
    });
    // The project has to be opened again before Load, which reads the page with its settings.
    if (std::ranges::find(changed, "project.json") != changed.end()) OpenProject(_app, Tavrin::Omber::RegisterGame);
    const bool isGood = Load();
    Log::Information(changed.front() + (isGood ? " was saved, and is shown" : " is wrong: the last good page stays"));
    return isGood;
}

}  // namespace Look
