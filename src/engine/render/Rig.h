#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Signal.h"
#include "engine/render/IAnimated.h"
#include "engine/render/MeshRenderer.h"

namespace Engine {

// A picture on one of a rig's sheets, and its place on the stage that all pictures share; from the upper left, in
// pixels.
struct RigFrame {
    int sheet = 0, x = 0, y = 0, width = 0, height = 0, left = 0, top = 0;
    float shadowMove = 0, shadowWidth = 1;  // of the rig's shadow while this is shown; the second is a factor

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v("sheet", sheet);
        v("x", x);
        v("y", y);
        v("width", width);
        v("height", height);
        v("left", left);
        v("top", top);
        v("shadowMove", shadowMove);
        v("shadowWidth", shadowWidth);
    }
};

struct RigAnimation {
    float seconds = 1;
    bool loop = false;
    std::vector<RigFrame> frames;

    void Fields(FieldVisitor& v) {
        v("seconds", seconds);
        v("loop", loop);
        v("frames", frames);
    }

    // The last frame of a loop leads to the first one; otherwise it is the end. Repeated, any time has its picture.
    const RigFrame* At(float time, bool repeated) const;
};

// A body that moves: rows of pictures, by the names of its animations.
class Rig : public Asset {
public:
    Vector2 size;                    // of the stage, in pixels
    Vector2 pivot{0.445f, 0.0625f};  // where the body stands on it, as shares of the size
    float pixelsPerUnit = 100;
    std::vector<std::string> sheets;
    RigFrame shadow;  // what the body casts on the ground: at the same place on every sheet
    std::map<std::string, RigAnimation, std::less<>> animations;
    std::vector<AssetRef<Texture>> textures;  // of the sheets

    void Fields(FieldVisitor& v) {
        v("size", size);
        v("pivot", pivot);
        v("pixelsPerUnit", pixelsPerUnit);
        v("sheets", sheets);
        v("shadow", shadow);
        v("animations", animations);
    }

    const RigAnimation* Find(std::string_view animation) const;
    // None where its sheet is missing.
    AssetRef<Texture> SheetOf(const RigFrame& frame) const;
    // The shadow while a frame is shown: in pixels, around the place where the body stands.
    Rect ShadowBelow(const RigFrame& frame) const;
    // None for a rig that casts no shadow.
    AssetRef<Sprite> ShadowSprite() const;
    // Adds the frame to a mesh with the texture of its sheet. A pixel is so many units large.
    void AddTo(MeshBuilder& mesh, const RigFrame& frame, float pixel, const Color32& color, bool withShadow) const;

private:
    Rect PlaceOf(const RigFrame& frame) const;
};

// Shows a rig in the pose that it is given, without its shadow, which has to stay on the ground. The picture lies in
// the object's mesh filter, so others can draw it too.
class SkeletonRenderer : public MeshRenderer {
public:
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;

    AssetRef<Engine::Rig> rig;

    bool IsValid() const { return rig && !rig->animations.empty(); }
    // In the pose of the beginning.
    void Reset();
    const RigAnimation* FindAnimation(std::string_view name) const { return rig ? rig->Find(name) : nullptr; }

    // A timeline begins to play one.
    Signal<const std::string&> AnimationStarted;

    // What it was last asked for.
    struct PoseCall {
        std::string animation;
        float lastTime = -1, time = 0;
        bool loop = false;
        float alpha = 1;
    };
    // False when there is no such animation. Pictures don't mix: any alpha shows the new pose.
    bool Pose(std::string_view animation, float lastTime, float time, bool loop, float alpha = 1);
    const PoseCall& LastPose() const { return _pose; }
    // The picture of that pose.
    const RigFrame* Frame() const;
    // Brings the mesh up to date with the pose at once.
    void Redraw();

private:
    virtual bool ShowsShadow() const { return false; }

    PoseCall _pose;
};

// A rig that plays an animation by itself, again and again. It never leaves the ground, so its shadow is with it.
class SkeletonAnimation : public SkeletonRenderer, public IAnimated {
public:
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;

    float timeScale = 1;
    float start = 0;  // where in the animation it begins, in seconds, so that a crowd doesn't breathe as one

    const std::string& AnimationName() const { return _name; }
    // From its beginning, unless it is the one that plays.
    void SetAnimationName(std::string name);
    // From the beginning of the current animation.
    void Initialize();
    void Animate(float seconds) override;

private:
    bool ShowsShadow() const override { return true; }

    std::string _name;
    float _time = 0;
};

// What timelines pose: the skeleton below this object.
class AnimationTarget : public Component {
public:
    SkeletonRenderer* Skeleton() const;
    const RigAnimation* FindAnimation(std::string_view name) const;

    void Pose(std::string_view animation, float lastTime, float time, bool loop, float alpha);
};

}  // namespace Engine
