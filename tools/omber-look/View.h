#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/scene/SceneObject.h"

namespace Look {

// A folder of files that remembers which ones were read, and when they had been saved.
class FollowedFolder : public Engine::FolderSource {
public:
    explicit FollowedFolder(const std::filesystem::path& folder) : FolderSource(folder.string()), _folder(folder) {}
    std::optional<std::string> Read(std::string_view path) override;
    // Whether one of them was saved since; then all are forgotten.
    bool HaveChanged();

private:
    std::filesystem::path _folder;
    std::map<std::filesystem::path, std::filesystem::file_time_type> _read;
};

// Shows one authored file in a running program: a template, a page or a scene.
class View {
public:
    // The project is the nearest folder above the file that has a project.json; its baked art lies in `baked`, by
    // default build/<project> beside it. Throws when the file isn't there.
    View(Engine::App& app, const std::filesystem::path& file, std::filesystem::path baked);

    // As "ja_JP", or a language's name.
    void SetLanguage(const std::string& language);
    // Instead of the file alone, its body casts this skill.
    void Play(std::string skill) { _skill = std::move(skill); }
    // Builds everything anew.
    void Load();
    // Loads again once something was saved.
    void Follow();

private:
    void Place();

    Engine::App& _app;
    std::filesystem::path _content;
    std::string _name;  // in the project, without its endings
    bool _isScene;
    std::string _skill;
    std::shared_ptr<FollowedFolder> _source;
    std::vector<Engine::Ref<Engine::SceneObject>> _shown;  // what was made for the file
    double _nextCheck = 0;
};

}  // namespace Look
