#pragma once

#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"
#include "sequencer/model/KTimeline.h"

class ITargetable;

namespace Kyrra {

// Timelines that several may hold together: a sequence, the asset that it was loaded from, whoever plays them.
using SharedTimelines = std::shared_ptr<TimelineList>;

// A stored sequence, and the keys of all that must be there before it is played.
class KSequenceAsset : public Asset {
public:
    SharedTimelines timelines = std::make_shared<TimelineList>();
    std::vector<std::string> RefernceEffectKeys, RefernceMusicKeys, RefernceSFXKeys, RefernceEmoIconKeys;
    std::string name;

    void Fields(FieldVisitor& v) {
        v("timelines", *timelines);
        v("RefernceEffectKeys", RefernceEffectKeys);
        v("RefernceMusicKeys", RefernceMusicKeys);
        v("RefernceSFXKeys", RefernceSFXKeys);
        v("RefernceEmoIconKeys", RefernceEmoIconKeys);
    }
};

// A piece of choreography on a body: a skill, a talk, the way somebody breathes.
class KSequence : public Component {
public:
    // For each list of targets of the skill that is cast, their views.
    using Targets = std::vector<std::vector<Ref<ITargetable>>>;

    std::string SequenceKey;  // of the asset that it is loaded from

    void Fields(FieldVisitor& v) override {
        v("SequenceKey", SequenceKey);
        v("_timelines", *_timelines);
    }
    void OnRestored() override { UpdateChildIds(true); }
    void OnEnable() override { UpdateChildIds(true); }
    void OnDisable() override;

    // On an object of its own, or on this one.
    static KSequence& CreateSequence(SceneObject* object = nullptr);

    // False, and everything stays, when the asset isn't there: nothing is loaded on demand.
    bool LoadFromKey();
    static bool KeyToSequence(const std::string& key, KSequence& sequence);
    bool IsKeyExists() const { return !SequenceKey.empty(); }
    // Plays the asset's own timelines from then on.
    void LoadFromAsset(const KSequenceAsset& asset) { AssignTimeline(asset.timelines, false); }
    void SaveToAsset(KSequenceAsset& asset) const { asset.timelines = _timelines; }
    void AssignTimeline(SharedTimelines list, bool clone);
    void ClearSequenceContent() { AssignTimeline(std::make_shared<TimelineList>(), false); }

    const SharedTimelines& GetTimelines() const { return _timelines; }
    std::vector<Box<KTimeline>>& Childs() { return _timelines->items; }
    const std::vector<Box<KTimeline>>& Childs() const { return _timelines->items; }
    void UpdateChildIds(bool recursive);

    // Those that are to be seen: a player's own copies. None once he is gone.
    SharedTimelines GetDisplayTimelines() const { return _displayTimelines.lock(); }
    void SetDisplayTimelines(const SharedTimelines& list) { _displayTimelines = list; }

    void SetTargetViews(Targets targets) { _targetViews = std::move(targets); }
    const Targets& TargetViews() const { return _targetViews; }

    // Of its longest timeline; in whole frames, rounded down.
    float LengthTime() const;
    int Length() const { return static_cast<int>(LengthTime() * FRAME_RATE + 0.0001f); }
    bool IsEmpty() const;

private:
    SharedTimelines _timelines = std::make_shared<TimelineList>();
    std::weak_ptr<TimelineList> _displayTimelines;
    Targets _targetViews;
};

}  // namespace Kyrra
