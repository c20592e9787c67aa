#pragma once

#include <functional>

#include "async/executors/Routine.h"
#include "engine/math/Vector.h"

class ActorManager;
namespace AssetBundles {
class IBundleLoader;
}

// An event that takes over the scene: a battle or a cutscene.
class IQuestActingEvent {
public:
    virtual bool IsEventReady() const = 0;
    // Puts the actors in their places before the team arrives.
    virtual void PreSetEventActor(ActorManager& actorManager, const Engine::Vector3& eventPos) = 0;
    virtual void PrepareRefAssets(AssetBundles::IBundleLoader& bundleLoader) = 0;
    virtual void ReleaseRefAssets() = 0;
    virtual void OnActingEventEnd() = 0;

protected:
    ~IQuestActingEvent() = default;
};

namespace Tavrin::Omber::Quest {

// What happened at a point of the road. Events live as long as the level's model.
struct QuestEventTriggeredInfo {
    IQuestActingEvent* triggeredActingEvent = nullptr;
    IQuestActingEvent* nextActingEvent = nullptr;
    bool isTransportTriggered = false;
    bool isQuestEnd = false;
    std::function<void()> OnTriggeredActingEventEnd;

    bool IsActingEventTriggered() const { return triggeredActingEvent != nullptr; }
};

}  // namespace Tavrin::Omber::Quest

// What happens along the road of a level.
class IQuestEventModel {
public:
    virtual ~IQuestEventModel() = default;
    // Runs the events of that road point, which may wait for their assets. The info outlives the routine.
    virtual Tavrin::Tessel::Routine TriggerQuestEventPoint(int roadId,
                                                           Tavrin::Omber::Quest::QuestEventTriggeredInfo& info) = 0;
    virtual IQuestActingEvent* GetNextActingEvent() = 0;
    virtual int GetBattleCount() const = 0;
    // The road point where the level begins; -1 without one.
    virtual int GetBeginIndex() const = 0;
    virtual bool HasCutscene() const = 0;
    virtual bool IsLastSubQuest() const = 0;
    virtual void ReleaseAllEventRefAssets() = 0;
};
