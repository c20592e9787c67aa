#include "engine/render/Rig.h"

#include <algorithm>
#include <cmath>

#include "engine/core/App.h"
#include "engine/render/RenderSystem.h"

namespace Engine {
namespace {

// In the sheet's pixels, from its lower left corner.
Rect PartOf(const Texture& sheet, const RigFrame& frame) {
    return {static_cast<float>(frame.x), static_cast<float>(sheet.Height() - frame.y - frame.height),
            static_cast<float>(frame.width), static_cast<float>(frame.height)};
}

}  // namespace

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

AssetRef<Texture> Rig::SheetOf(const RigFrame& frame) const {
    const auto sheet = static_cast<std::size_t>(frame.sheet);
    return sheet < textures.size() ? textures[sheet] : nullptr;
}

Rect Rig::PlaceOf(const RigFrame& frame) const {
    const auto height = static_cast<float>(frame.height);
    return {static_cast<float>(frame.left) - pivot.x * size.x,
            (1 - pivot.y) * size.y - static_cast<float>(frame.top) - height, static_cast<float>(frame.width), height};
}

Rect Rig::ShadowBelow(const RigFrame& frame) const {
    const Rect rest = PlaceOf(shadow);
    return {rest.x * frame.shadowWidth + frame.shadowMove, rest.y, rest.width * frame.shadowWidth, rest.height};
}

AssetRef<Sprite> Rig::ShadowSprite() const {
    const AssetRef<Texture> sheet = SheetOf(shadow);
    if (!sheet || shadow.width <= 0) return nullptr;
    auto sprite = std::make_unique<Sprite>(sheet, PartOf(*sheet, shadow), Vector2(0.5f, 0.5f));
    sprite->pixelsPerUnit = pixelsPerUnit;
    return AssetRef<Sprite>(std::move(sprite));
}

void Rig::AddTo(MeshBuilder& mesh, const RigFrame& frame, float pixel, const Color32& color, bool withShadow) const {
    const AssetRef<Texture> sheet = SheetOf(frame);
    if (!sheet) return;
    const auto add = [&](const RigFrame& picture, const Rect& place) {
        const Rect part = PartOf(*sheet, picture);
        const auto w = static_cast<float>(sheet->Width()), h = static_cast<float>(sheet->Height());
        mesh.AddRect({place.x * pixel, place.y * pixel, place.width * pixel, place.height * pixel},
                     {part.x / w, part.y / h, part.width / w, part.height / h}, color);
    };
    if (withShadow && shadow.width > 0) add(shadow, ShadowBelow(frame));
    add(frame, PlaceOf(frame));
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

const RigFrame* SkeletonRenderer::Frame() const {
    const RigAnimation* animation = FindAnimation(_pose.animation);
    return animation ? animation->At(_pose.time, _pose.loop) : nullptr;
}

void SkeletonRenderer::Redraw() {
    if (!FindAnimation(_pose.animation)) return;
    auto* filter = Get<MeshFilter>();
    if (!filter) filter = Object().AddComponent<MeshFilter>();
    MeshBuilder mesh(filter->mesh);
    mesh.Clear();
    const RigFrame* frame = Frame();
    if (!frame) return;
    filter->texture = rig->SheetOf(*frame);
    rig->AddTo(mesh, *frame, 1 / std::max(rig->pixelsPerUnit, 0.01f), {}, ShowsShadow());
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
