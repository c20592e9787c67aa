#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "engine/data/AssetRef.h"

namespace Engine {

class Assets;
class Json;
class Template;

// Loads the templates that a scene is made of, a few in each frame, so that reading the scene itself is quick. They
// stay loaded as long as this lives.
class TemplatesAhead {
public:
    // The scene's name as Scenes has it; one that isn't there is made of nothing.
    TemplatesAhead(Assets& assets, const std::string& scene);

    // False when all were there already.
    bool LoadNext();

private:
    struct Part {
        std::string name;
        std::size_t bytes;
    };

    // Those that an object of this asset nests, and all below it.
    void Find(const Json& object, const std::string& owner);
    void Add(const std::string& name);

    Assets& _assets;
    std::vector<Part> _parts;                 // whatever one needs stands before it
    std::vector<AssetRef<Template>> _loaded;  // the first of them
};

}  // namespace Engine
