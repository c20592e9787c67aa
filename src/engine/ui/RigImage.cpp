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
    return _rig && _shown ? _rig->SheetOf(*_shown).Get() : nullptr;
}

void RigImage::BuildMesh(MeshBuilder& mesh) {
    _shown = Frame();
    if (_shown && _rig->size.y > 0) _rig->AddTo(mesh, *_shown, Rect().Height() / _rig->size.y, Color(), true);
}

}  // namespace Engine
