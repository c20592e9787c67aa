#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "async/executors/Executor.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Templates.h"

namespace Engine {
class SimpleAnimation;
}

namespace Look {

// A folder of files that remembers which ones were asked for, and when they had been saved.
class FollowedFolder : public Engine::FolderSource {
public:
    explicit FollowedFolder(const std::filesystem::path& folder) : FolderSource(folder.string()), _folder(folder) {}
    std::optional<std::string> Read(std::string_view path) override;
    std::optional<Engine::LateFile> Find(std::string_view path) override;
    // Adds those that were saved, or came, since they were read or named here.
    void TakeChanged(std::vector<std::string>& paths);

private:
    using Time = std::filesystem::file_time_type;
    // None: there is no such file.
    std::optional<Time> TimeOf(const std::string& path) const;
    void Note(std::string_view path);

    std::filesystem::path _folder;
    std::map<std::string, std::optional<Time>, std::less<>> _read;
};

// Shows one authored file in a running program: a template, a page or a scene. A page's own code runs with sample data.
class View {
public:
    // The project is the nearest folder above the file that has a project.json; its baked art lies in `baked`, by
    // default build/<project> beside it. Throws when the file isn't there.
    View(Engine::App& app, const std::filesystem::path& file, std::filesystem::path baked);

    // As "ja_JP", or a language's name.
    void SetLanguage(const std::string& language);
    // Plays a clip of the page again and again, or all motions that wait for a trigger such as "OnUiPanelShow"; or a
    // body that stands in the world casts this skill, as it is written or as it is packed.
    void Play(std::string name, bool isPacked = false) {
        _played = std::move(name);
        _isPacked = isPacked;
    }
    // Builds everything anew. False when something was wrong with it: the log says what, and what was shown before
    // stays.
    bool Load();
    bool IsEmpty() const { return _shown.empty(); }
    // Loads again once something was saved that is shown or heard. True when it is to be seen.
    bool Follow();

private:
    std::unique_ptr<Engine::Template> Read() const;
    void Show(std::unique_ptr<Engine::Template> file);
    void TakePackedSkill(Engine::SceneObject& body) const;
    void Place();
    void Step();
    // Answers how many seconds it takes.
    float PlayOnce() const;
    Engine::SimpleAnimation* AnimationWith(const std::string& clip) const;
    std::string KnownClips() const;  // for messages

    Engine::App& _app;
    std::filesystem::path _content;
    std::string _name;  // in the project, without its endings
    bool _isScene;
    std::shared_ptr<FollowedFolder> _written, _baked;
    std::vector<Engine::Ref<Engine::SceneObject>> _shown;  // what was made for the file
    double _nextCheck = 0;
    std::string _played;
    bool _isPacked = false;
    float _rest = 0;  // seconds until it is played again
    Tavrin::Tessel::Executor _code;
};

}  // namespace Look
