#pragma once

#include <string>
#include <vector>

#include "engine/data/AssetRef.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace Engine {
class Sprite;
class VideoPlayer;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// The pictures of a film, one after the other. Each has layers, over which a camera moves: near ones pass faster.
class MovingPictures : public Engine::Component {
public:
    struct Layer {
        std::string sprite;
        float depth = 1;

        void Fields(Engine::FieldVisitor& v) {
            v("sprite", sprite);
            v("depth", depth);
        }
    };
    struct Shot {
        float begin = 0, end = 0;  // seconds of the film
        Engine::Vector2 from, to;  // where the camera stands, in pixels to the right and down
        std::vector<Layer> layers;

        void Fields(Engine::FieldVisitor& v);
    };

    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;

private:
    void Load(std::size_t shot);
    void Show(std::size_t shot);
    void MoveCamera(const Shot& shot, float time);

    Engine::Ref<Engine::VideoPlayer> _videoPlayer;
    std::vector<Shot> _shots;
    std::size_t _shown = static_cast<std::size_t>(-1);
    std::vector<Engine::AssetRef<Engine::Sprite>> _next;  // of the shot that comes
};

}  // namespace Tavrin::Omber::GUI
