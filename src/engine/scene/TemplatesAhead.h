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

    // False once all are there.
    bool LoadNext();

private:
    struct Part {
        std::string name;
        std::size_t bytes;
    };

    void Find(const Json& object);

    Assets& _assets;
    std::vector<Part> _parts;  // whatever one needs stands before it
    std::size_t _next = 0;
    std::vector<AssetRef<Template>> _loaded;
};

}  // namespace Engine
