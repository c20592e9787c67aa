#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/AssetRef.h"

namespace Engine {

class Clock;
class Mixer;

// What a project's file says of the mixer: groups of sounds with their volumes, and snapshots, which are further
// volumes for some of the groups.
struct MixerProject {
    struct Group {
        std::string name;
        float volume = 1;

        void Fields(FieldVisitor& v) {
            v("name", name);
            v("volume", volume);
        }
    };
    struct Snapshot {
        std::string name;
        std::map<std::string, float, std::less<>> volumes;  // 1 for groups that it doesn't name

        void Fields(FieldVisitor& v) {
            v("name", name);
            v("volumes", volumes);
        }
    };

    std::vector<Group> groups;
    std::vector<Snapshot> snapshots;

    void Fields(FieldVisitor& v) {
        v("groups", groups);
        v("snapshots", snapshots);
    }
};

// One of the mixer's groups, as sources name it.
class MixerGroup : public Asset {
public:
    explicit MixerGroup(std::string name) : _name(std::move(name)) {}
    const std::string& Name() const { return _name; }

private:
    std::string _name;
};

// One of the mixer's snapshots.
class MixerSnapshot : public Asset {
public:
    MixerSnapshot(Mixer& mixer, std::string name) : _mixer(mixer), _name(std::move(name)) {}
    // All groups go to its volumes in this many seconds.
    void TransitionTo(float seconds) const;

private:
    Mixer& _mixer;
    std::string _name;
};

// How loud each group of sounds is.
class Mixer {
public:
    explicit Mixer(const Clock& clock) : _clock(clock) {}

    void Use(MixerProject project);
    bool HasGroup(std::string_view name) const { return _groups.contains(name); }
    bool HasSnapshot(std::string_view name) const { return FindSnapshot(name) != nullptr; }

    // Now; 1 for sounds of no group.
    float Volume(const MixerGroup* group) const;
    void TransitionTo(std::string_view snapshot, float seconds);

private:
    struct Group {
        float volume = 1;
        float from = 1, to = 1;  // of the snapshots
    };

    const MixerProject::Snapshot* FindSnapshot(std::string_view name) const;
    float SnapshotVolume(const Group& group) const;

    const Clock& _clock;
    std::map<std::string, Group, std::less<>> _groups;
    std::vector<MixerProject::Snapshot> _snapshots;
    double _started = 0;  // the transition, in real time
    float _seconds = 0;
};

}  // namespace Engine
