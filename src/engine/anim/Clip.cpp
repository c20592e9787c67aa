/*
 * Plays curves onto the members of an object. A BoundClip resolves each address once, to a
 * switched object or to a member of a component, and keeps these tracks; Pose() and Fade() then
 * evaluate the curves and hand the values to Write(), which stores them and tells the components.
 * Tracks point into the clip's own curves, so the clip must outlive them. A fade needs BeginFade()
 * first, as that stores the values it starts from.
 */
#include "engine/anim/Clip.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/scene/MemberAddress.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// The default case reads four bytes as an integer. FindDriven() lets integers and enums through
// only at that size, so both functions rely on it.
float ReadNumber(const void* member, const TypeRecord& type) {
    switch (type.kind) {
        case FieldKind::Bool: return *static_cast<const bool*>(member) ? 1.0f : 0.0f;
        case FieldKind::Float:
            return type.size == 4 ? *static_cast<const float*>(member)
                                  : static_cast<float>(*static_cast<const double*>(member));
        default: return static_cast<float>(*static_cast<const std::int32_t*>(member));
    }
}

// Curves are continuous, so a flag turns on above 0.5 and an integer is rounded.
void WriteNumber(void* member, const TypeRecord& type, float value) {
    switch (type.kind) {
        case FieldKind::Bool: *static_cast<bool*>(member) = value > 0.5f; break;
        case FieldKind::Float:
            if (type.size == 4) {
                *static_cast<float*>(member) = value;
            } else {
                *static_cast<double*>(member) = value;
            }
            break;
        default: *static_cast<std::int32_t*>(member) = RoundToInt(value);
    }
}

// None when it isn't there, or is of a kind that no curve can drive.
std::optional<MemberPlace> FindDriven(SceneObject& object, std::string_view address) {
    const auto place = FindMember(object, address);
    if (!place) return std::nullopt;
    const TypeRecord& type = *place->type;
    const bool canBeDriven = type.kind == FieldKind::Bool || type.kind == FieldKind::Float ||
                             ((type.kind == FieldKind::Integer || type.kind == FieldKind::Enum) && type.size == 4);
    return canBeDriven ? place : std::nullopt;
}

}  // namespace

void Clip::OnRestored() {
    // Stable, so events at the same time keep the order they were written in.
    std::ranges::stable_sort(events, {}, &ClipEvent::at);
    // A length given in the data wins. Otherwise the latest key or event decides: curves ending at
    // 0.8 and 1.2 with an event at 1.5 give 1.5.
    if (length > 0) return;
    for (const auto& [address, curve] : curves) length = std::max(length, curve.LastKey().time);
    for (const ClipEvent& event : events) length = std::max(length, event.at);
}

// In a loop of length 2, time 5 gives 1, and time 2 gives 0, the start again. fmod keeps the sign,
// so -0.5 stays -0.5 and is lifted to 1.5. Without the test for the length, a looping clip of
// length 0 would give NaN.
float Clip::PoseTime(float time) const {
    if (!loop || length <= 0) return std::clamp(time, 0.0f, length);
    const float rest = std::fmod(time, length);
    return rest < 0 ? rest + length : rest;
}

std::vector<std::string> Clip::FindMissing(SceneObject& object) const {
    std::vector<std::string> missing;
    for (const auto& [address, curve] : curves) {
        if (FindSwitch(object, address) || FindDriven(object, address)) continue;
        missing.push_back(address);
        // Marks the address as said, so that binding the clip later doesn't log it again.
        _missing.insert(address);
    }
    return missing;
}

BoundClip::BoundClip(const Clip& clip, SceneObject& object) : _clip(&clip) {
    for (const auto& [address, curve] : clip.curves) {
        if (SceneObject* const target = FindSwitch(object, address)) {
            _tracks.push_back({target, {}, nullptr, nullptr, &curve});
        } else if (const auto place = FindDriven(object, address)) {
            // The set belongs to the clip, not to the object: an address missing on ten objects is
            // logged for the first one only.
            _tracks.push_back({{}, place->component, place->member, place->type, &curve});
        } else if (clip._missing.insert(address).second) {
            Log::Error("a clip drives \"" + address + "\", which " + object.Path() + " doesn't have");
        }
    }
}

template <class ValueOf>
void BoundClip::Write(ValueOf valueOf) const {
    bool hasChanged = false;
    // The curves are in the order of their addresses, so those of a component stand together: it hears of them once.
    for (std::size_t i = 0; i < _tracks.size(); ++i) {
        const Track& track = _tracks[i];
        const std::optional<float> value = valueOf(track);
        if (SceneObject* object = track.object.Get()) {
            if (value) object->SetActive(*value > 0.5f);
            continue;
        }
        Component* component = track.component.Get();
        if (!component) continue;
        if (value) {
            // Angles are brought up to date when they are asked for.
            if (auto* transform = As<Transform>(component)) transform->LocalEulerAngles();
            const float before = ReadNumber(track.member, *track.type);
            WriteNumber(track.member, *track.type, *value);
            // Compares what was really stored. An integer 2 that is given 2.3 stays 2, and counts
            // as unchanged.
            hasChanged |= ReadNumber(track.member, *track.type) != before;
        }
        // Stands outside the test for a value, as the last track of a component may be left out
        // while an earlier one has changed. The exchange clears the flag for the next component.
        const bool isLast = i + 1 == _tracks.size() || _tracks[i + 1].component != component;
        if (isLast && std::exchange(hasChanged, false)) component->OnFieldsChanged();
    }
}

// Switched objects have no member and component tracks no object, so comparing both fits either
// sort.
const BoundClip::Track* BoundClip::Find(const Track& track) const {
    const auto found = std::ranges::find_if(
        _tracks, [&](const Track& own) { return own.member == track.member && own.object == track.object; });
    return found == _tracks.end() ? nullptr : &*found;
}

void BoundClip::Pose(float time) const {
    const float at = _clip->PoseTime(time);
    Write([&](const Track& track) { return std::optional(track.curve->Evaluate(at)); });
}

void BoundClip::BeginFade() {
    for (Track& track : _tracks) {
        // Tracks of switched objects have no member to read.
        if (track.component) track.before = ReadNumber(track.member, *track.type);
    }
}

void BoundClip::Fade(float time, float weight, const BoundClip* from, float timeFrom) const {
    const float at = _clip->PoseTime(time), atFrom = from ? from->_clip->PoseTime(timeFrom) : 0;
    // What only the outgoing clip drives is posed first, at its full value and not faded. Find()
    // asks the incoming clip here, and shared tracks are left to the second pass, so they are
    // written once.
    if (from) {
        from->Write([&](const Track& track) {
            return Find(track) ? std::nullopt : std::optional(track.curve->Evaluate(atFrom));
        });
    }
    Write([&](const Track& track) {
        const float value = track.curve->Evaluate(at);
        if (!track.member) return std::optional(value);  // an object is on or off
        const Track* other = from ? from->Find(track) : nullptr;
        // With 10 from the other clip, 20 from this one and a weight of 0.25, the result is 12.5.
        return std::optional(LerpUnclamped(other ? other->curve->Evaluate(atFrom) : track.before, value, weight));
    });
}

void Sample(const Clip& clip, SceneObject& object, float time) { BoundClip(clip, object).Pose(time); }

}  // namespace Engine
