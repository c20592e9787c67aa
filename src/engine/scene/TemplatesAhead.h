#pragma once

#include <cstddef>
#include <set>
#include <string>
#include <vector>

#include "engine/data/AssetRef.h"
#include "engine/data/Json.h"

namespace Engine {

class Assets;
class Template;

// Loads the templates that a scene or a page is made of, a few in each frame, so that reading itself is quick. They
// stay loaded as long as this lives.
class TemplatesAhead {
public:
    // Of an object or a list of them, in an asset of this name.
    TemplatesAhead(Assets& assets, const std::string& owner, const Json& tree);

    // False when all were there already.
    bool LoadNext();

private:
    // What was parsed, and what it needs first.
    struct Part {
        std::string name;
        Json tree;
        std::size_t bytes;
        std::vector<std::string> nested;  // from the last to the first
    };

    std::vector<std::string> NestedIn(const Json& tree, const std::string& owner) const;
    // Answer how many bytes were read.
    std::size_t Open(const std::string& name);
    std::size_t Finish(Part part);

    Assets& _assets;
    std::vector<Part> _open;  // each is nested in the one before
    std::set<std::string> _known;
    std::vector<AssetRef<Template>> _loaded;
};

}  // namespace Engine
