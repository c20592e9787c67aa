#include "app/intro/MovingPictures.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/audio/VideoPlayer.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI {

using namespace Engine;

void MovingPictures::Shot::Fields(FieldVisitor& v) {
    v("begin", begin);
    v("end", end);
    v("from", from);
    v("to", to);
    v("layers", layers);
}

void MovingPictures::Fields(FieldVisitor& v) {
    v("_videoPlayer", _videoPlayer);
    v("_shots", _shots);
}

void MovingPictures::OnUpdate() {
    const float time = static_cast<float>(_videoPlayer->Position()) / 1000;
    const auto next = std::ranges::upper_bound(_shots, time, {}, &Shot::begin);
    if (next == _shots.begin()) return;
    const auto current = static_cast<std::size_t>(next - _shots.begin()) - 1;
    if (current != _shown) Show(current);
    MoveCamera(_shots[current], time);
}

void MovingPictures::Load(std::size_t shot) {
    _next.clear();
    if (shot >= _shots.size()) return;
    for (const Layer& layer : _shots[shot].layers) _next.push_back(Part<Assets>().Load<Sprite>(layer.sprite));
}

// Only this picture and the next one are in memory.
void MovingPictures::Show(std::size_t shot) {
    if (shot != _shown + 1 || _next.empty()) Load(shot);
    _shown = shot;
    while (!Object().Children().empty()) Destroy(Object().Children().front());
    for (const auto& sprite : _next) {
        SceneObject* const layer = SceneObject::Create("Layer", &Object(), Space::Rect);
        layer->Rect()->SetAnchors({0, 0}, {1, 1});
        layer->Rect()->SetSizeDelta({0, 0});
        layer->AddComponent<Image>()->SetSprite(sprite);
    }
    Load(shot + 1);
}

void MovingPictures::MoveCamera(const Shot& shot, float time) {
    const Vector2 camera =
        Lerp(shot.from, shot.to, std::clamp((time - shot.begin) / (shot.end - shot.begin), 0.0f, 1.0f));
    const auto& layers = Object().Children();
    for (std::size_t i = 0; i < layers.size(); ++i) {
        const float depth = shot.layers[i].depth;
        layers[i]->Rect()->SetAnchoredPosition({-camera.x * depth, camera.y * depth});
    }
}

}  // namespace Tavrin::Omber::GUI
