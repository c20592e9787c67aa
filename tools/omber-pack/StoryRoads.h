#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <optional>

#include "engine/data/Json.h"
#include "engine/math/Color.h"
#include "omber-pack/StoryFile.h"

namespace Pack {

// What stands beside the roads; content/story/README.md tells how it is written.
struct RoadThings {
    struct Picture {
        std::vector<float> size, foot;
        bool glows = false;  // in its own colours, whatever the light

        void Fields(Engine::FieldVisitor& v) {
            v("size", size);
            v("foot", foot);
            v("glows", glows);
        }
    };
    struct Thing {
        std::string picture, layer, touch;
        float at = 0, x = 0, y = 0, scale = 1;
        std::string actor;                        // as whom it acts in talks
        std::map<std::string, std::string> acts;  // clips by what it does, "begin" before all others

        void Fields(Engine::FieldVisitor& v) {
            v("picture", picture);
            v("layer", layer);
            v("touch", touch);
            v("at", at);
            v("x", x);
            v("y", y);
            v("scale", scale);
            v("actor", actor);
            v("acts", acts);
        }
    };

    std::map<std::string, Picture> pictures;
    std::map<std::string, Engine::Color> earth;  // the colour below each picture of the ground
    std::map<std::string, Engine::Color> light;  // by level, where it isn't day
    std::map<std::string, std::map<std::string, std::optional<std::string>>> layers;  // by level
    std::map<std::string, std::vector<Thing>> levels;

    void Fields(Engine::FieldVisitor& v) {
        v("pictures", pictures);
        v("earth", earth);
        v("light", light);
        v("layers", layers);
        v("levels", levels);
    }
};

void CheckThings(const std::filesystem::path& content, const RoadThings& things,
                 const std::function<void(const std::string& fault)>& report);

// The scene object of a level: its road, and the country through which it goes.
Engine::Json RoadTemplate(const StoryLevel& level, const RoadThings& things);

// Names each find that nobody could touch: whoever tries would only be told a remark.
void CheckFinds(const Engine::Json& road, const std::function<void(const std::string& fault)>& report);

}  // namespace Pack
