#include "engine/ui/RigImage.h"

#include "engine/render/RenderSystem.h"

namespace Engine {

void RigImage::Fields(FieldVisitor& v) {
    Graphic::Fields(v);
    v("rig", _rig);
    v("animation", _animation);
    v("start", _start);
    v("speed", _speed);
}

void RigImage::OnEnable() {
    Part<RenderSystem>();  // which moves it on
    _time = _start;
}

void RigImage::SetRig(AssetRef<Engine::Rig> rig) {
    _rig = std::move(rig);
    _time = _start;
    MarkDirty();
}

void RigImage::SetAnimationName(std::string name) {
    _animation = std::move(name);
    _time = 0;
}

const RigFrame* RigImage::Frame() const {
    const RigAnimation* animation = _rig ? _rig->Find(_animation) : nullptr;
    return animation ? animation->At(_time, true) : nullptr;
}

void RigImage::Animate(float seconds) {
    _time += seconds * _speed;
    if (Frame() != _shown) MarkDirty();
}

const Texture* RigImage::MainTexture() const {
    // An unloaded rig has taken its pictures along.
    if (!_rig || !_shown) return nullptr;
    const auto sheet = static_cast<std::size_t>(_shown->sheet);
    return sheet < _rig->textures.size() ? _rig->textures[sheet].Get() : nullptr;
}

void RigImage::BuildMesh(MeshBuilder& mesh) {
    _shown = Frame();
    const Texture* sheet = MainTexture();
    if (!_shown || !sheet || _rig->size.x <= 0 || _rig->size.y <= 0) return;
    const auto part = [](float x, float y, float width, float height, Vector2 whole) {
        return Engine::Rect{x / whole.x, 1 - (y + height) / whole.y, width / whole.x, height / whole.y};
    };
    const auto number = [](int value) { return static_cast<float>(value); };
    const float width = number(_shown->width), height = number(_shown->height);
    const Engine::Rect onStage = part(number(_shown->left), number(_shown->top), width, height, _rig->size);
    const Engine::Rect onSheet =
        part(number(_shown->x), number(_shown->y), width, height, {number(sheet->Width()), number(sheet->Height())});
    const Vector2 size = _rig->size * (Rect().Height() / _rig->size.y);
    const Engine::Rect stage{-_rig->pivot.x * size.x, -_rig->pivot.y * size.y, size.x, size.y};
    mesh.AddRect({stage.x + onStage.x * stage.width, stage.y + onStage.y * stage.height, onStage.width * stage.width,
                  onStage.height * stage.height},
                 onSheet, Color());
}

}  // namespace Engine
