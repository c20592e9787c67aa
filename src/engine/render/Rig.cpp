#include "engine/render/Rig.h"

#include <algorithm>
#include <cmath>

#include "engine/core/App.h"
#include "engine/render/RenderSystem.h"

namespace Engine {

const RigFrame* RigAnimation::At(float time, bool repeated) const {
    if (frames.empty()) return nullptr;
    if (repeated && seconds > 0) {
        time = std::fmod(time, seconds);
        if (time < 0) time += seconds;
    }
    const auto count = static_cast<float>(frames.size());
    const float share = seconds > 0 ? std::clamp(time / seconds, 0.0f, 1.0f) : 0;
    const int index = ToInt(loop ? share * count : share * (count - 1) + 0.5f);
    return &frames[std::min<std::size_t>(index, frames.size() - 1)];
}

const RigAnimation* Rig::Find(std::string_view animation) const {
    const auto found = animations.find(animation);
    return found == animations.end() ? nullptr : &found->second;
}

// ---- SkeletonRenderer ----------------------------------------------------------------------------------------------

void SkeletonRenderer::Fields(FieldVisitor& v) {
    MeshRenderer::Fields(v);
    v("rig", rig);
}

void SkeletonRenderer::OnCreate() {
    if (_pose.animation.empty()) Reset();
}

void SkeletonRenderer::Reset() {
    if (IsValid()) Pose(rig->animations.begin()->first, -1, 0, false);
}

bool SkeletonRenderer::Pose(std::string_view animation, float lastTime, float time, bool loop, float alpha) {
    if (!FindAnimation(animation)) return false;
    _pose = {std::string(animation), lastTime, time, loop, alpha};
    Redraw();
    return true;
}

void SkeletonRenderer::Redraw() {
    const RigAnimation* animation = FindAnimation(_pose.animation);
    if (!animation) return;
    auto* filter = Get<MeshFilter>();
    if (!filter) filter = Object().AddComponent<MeshFilter>();
    MeshBuilder mesh(filter->mesh);
    mesh.Clear();
    const RigFrame* frame = animation->At(_pose.time, _pose.loop);
    if (!frame || frame->sheet < 0 || frame->sheet >= static_cast<int>(rig->textures.size())) return;
    filter->texture = rig->textures[frame->sheet];
    if (!filter->texture) return;
    const auto w = static_cast<float>(filter->texture->Width()), h = static_cast<float>(filter->texture->Height());
    const auto x = static_cast<float>(frame->x), y = static_cast<float>(frame->y);
    const auto width = static_cast<float>(frame->width), height = static_cast<float>(frame->height);
    const Vector2 corner{static_cast<float>(frame->left) - rig->pivot.x * rig->size.x,
                         (1 - rig->pivot.y) * rig->size.y - static_cast<float>(frame->top) - height};
    const float unit = 1 / std::max(rig->pixelsPerUnit, 0.01f);
    mesh.AddRect({corner.x * unit, corner.y * unit, width * unit, height * unit},
                 {x / w, 1 - (y + height) / h, width / w, height / h}, {});
}

// ---- SkeletonAnimation ---------------------------------------------------------------------------------------------

void SkeletonAnimation::Fields(FieldVisitor& v) {
    SkeletonRenderer::Fields(v);
    v("animation", _name);
    v("timeScale", timeScale);
    v("start", start);
}

void SkeletonAnimation::OnCreate() {
    App::Current().Part<RenderSystem>();
    Initialize();
}

void SkeletonAnimation::SetAnimationName(std::string name) {
    if (name == _name) return;
    _name = std::move(name);
    Initialize();
}

void SkeletonAnimation::Initialize() {
    _time = start;
    if (!Pose(_name, -1, start, true)) Reset();
}

void SkeletonAnimation::Animate(float seconds) {
    const float before = _time;
    _time += seconds * timeScale;
    Pose(_name, before, _time, true);
}

// ---- AnimationTarget -----------------------------------------------------------------------------------------------

SkeletonRenderer* AnimationTarget::Skeleton() const { return GetInChildren<SkeletonRenderer>(true); }

const RigAnimation* AnimationTarget::FindAnimation(std::string_view name) const {
    const SkeletonRenderer* skeleton = Skeleton();
    return skeleton ? skeleton->FindAnimation(name) : nullptr;
}

void AnimationTarget::Pose(std::string_view animation, float lastTime, float time, bool loop, float alpha) {
    if (SkeletonRenderer* skeleton = Skeleton()) skeleton->Pose(animation, lastTime, time, loop, alpha);
}

}  // namespace Engine
