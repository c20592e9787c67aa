#pragma once

#include <map>
#include <set>
#include <string>

#include "omber-pack/ProjectAssets.h"

namespace Pack {

struct References {
    // What each bundle needs of others, directly and indirectly.
    std::map<std::string, std::set<std::string>> bundles;
    // "pages/home.template.json:12: there is no picture art/hme.png"
    std::set<std::string> faults;
};

// Loads every asset as the game does, and notes what that reads.
References FollowReferences(const ProjectFiles& files, const std::vector<ProjectAsset>& assets,
                            const std::filesystem::path& content);

}  // namespace Pack
