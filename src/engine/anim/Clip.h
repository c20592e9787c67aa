#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/data/AssetRef.h"
#include "engine/math/Curve.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A call that a clip makes on the components of the animated object.
struct ClipEvent {
    float at = 0;
    std::string call;
    std::string argument;

    void Fields(FieldVisitor& v) {
        v("at", at);
        v("call", call);
        v("arg", argument);
    }
};

// Curves that drive described members, by their addresses below the animated object: "Frame:CanvasGroup.alpha",
// "Transform.scale.x", "Glow:active".
class Clip : public Asset {
public:
    float length = 0;
    bool loop = false;
    std::map<std::string, Curve> curves;
    std::vector<ClipEvent> events;  // in the order of their times

    void Fields(FieldVisitor& v) {
        v("length", length);
        v("loop", loop);
        v("curves", curves);
        v("events", events);
    }
    // Sorts the events; a clip without a length is as long as its last key.
    void OnRestored();

    // The pose's time: a clip that doesn't loop holds its end.
    float PoseTime(float time) const;

    // The addresses that lead nowhere below an object, for whoever reads what it belongs to. Playing the clip logs only
    // others.
    std::vector<std::string> FindMissing(SceneObject& object) const;

private:
    friend class BoundClip;

    mutable std::set<std::string> _missing;  // have been said
};

// A clip on one object: where each of its curves writes. An address that leads nowhere is logged once and left out.
class BoundClip {
public:
    BoundClip(const Clip& clip, SceneObject& object);

    // Poses the object as it is at this time.
    void Pose(float time) const;
    // Keeps the pose that is there, for a fade that begins with it.
    void BeginFade();
    // Poses between another clip's pose and this one's. What the other doesn't drive, or everything if there is none,
    // comes from the pose that was there when the fade began.
    void Fade(float time, float weight, const BoundClip* from, float timeFrom) const;

private:
    struct Track {
        Ref<SceneObject> object;  // whose activity is driven; else none
        Ref<Component> component;
        void* member;
        const TypeRecord* type;
        const Curve* curve;
        float before = 0;  // the fade
    };
    const Track* Find(const Track& track) const;
    // Writes what the function gives for each track, if anything.
    template <class ValueOf>
    void Write(ValueOf valueOf) const;

    const Clip* _clip;
    std::vector<Track> _tracks;
};

// Poses at once; no event is called.
void Sample(const Clip& clip, SceneObject& object, float time);

}  // namespace Engine
