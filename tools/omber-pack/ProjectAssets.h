#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <typeinfo>
#include <vector>

namespace Pack {

// One asset of the project, or a scene: the files that it is made of, and where it is packed.
struct ProjectAsset {
    std::string name;                      // as the project's files refer to it
    const std::type_info* type = nullptr;  // what the engine loads it as; none for a scene, and for records
    std::vector<std::string> files;        // paths in the project
    std::string bundle;
    std::map<std::string, std::string> names;  // full names in the bundle, with the project's
    bool isScene = false;
};

// Every file that belongs to the game, by its path in the project: written by people, or baked.
using ProjectFiles = std::map<std::string, std::filesystem::path>;
ProjectFiles FindProjectFiles(const std::filesystem::path& content, const std::filesystem::path& output);

std::vector<ProjectAsset> FindAssets(const ProjectFiles& files);

}  // namespace Pack
