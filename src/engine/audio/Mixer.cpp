/*
 * Works out a group's volume from the clock whenever it is asked, so nothing has to run each
 * frame. The group's own volume is multiplied by that of the snapshots, which moves in a straight
 * line; all groups share one start and one duration.
 */
#include "engine/audio/Mixer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"

namespace Engine {

void MixerSnapshot::TransitionTo(float seconds) const { _mixer.TransitionTo(_name, seconds); }

void Mixer::Use(MixerProject project) {
    _groups.clear();
    for (MixerProject::Group& group : project.groups) _groups[std::move(group.name)].volume = group.volume;
    _snapshots = std::move(project.snapshots);
}

const MixerProject::Snapshot* Mixer::FindSnapshot(std::string_view name) const {
    const auto found = std::ranges::find(_snapshots, name, &MixerProject::Snapshot::name);
    return found == _snapshots.end() ? nullptr : &*found;
}

float Mixer::SnapshotVolume(const Group& group) const {
    const auto passed = static_cast<float>(_clock.RealTime() - _started);
    // From 1 to 0.5 in 4 s gives 0.875 after 1 s; a duration of 0 takes the first branch and is
    // never divided by.
    return passed >= _seconds ? group.to : std::lerp(group.from, group.to, passed / _seconds);
}

float Mixer::Volume(const MixerGroup* group) const {
    const auto found = group ? _groups.find(group->Name()) : _groups.end();
    return found == _groups.end() ? 1 : found->second.volume * SnapshotVolume(found->second);
}

void Mixer::TransitionTo(std::string_view name, float seconds) {
    const MixerProject::Snapshot* snapshot = FindSnapshot(name);
    if (!snapshot) return;
    for (auto& [groupName, group] : _groups) {
        const auto volume = snapshot->volumes.find(groupName);
        // Must be read before to, _started and _seconds change, so that a transition begun in the
        // middle of another starts from the volume of that moment.
        group.from = SnapshotVolume(group);
        group.to = volume == snapshot->volumes.end() ? 1 : volume->second;
    }
    _started = _clock.RealTime();
    _seconds = seconds;
}

}  // namespace Engine
