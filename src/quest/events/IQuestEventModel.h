#pragma once

#include <functional>
#include <memory>
#include <string>

#include "async/executors/Routine.h"
#include "engine/core/Error.h"
#include "engine/data/Fields.h"
#include "engine/math/Vector.h"

class ActorManager;
class IPreloadLevel;
namespace AssetBundles {
class IBundleLoader;
}
namespace Engine {
class Random;
}
namespace GamePlay {
class LevelManagerView;
}
namespace Tavrin::Omber {
class AssetFactory;
}
namespace Tavrin::Omber::Quest {
class LevelInfo;
}

// A level that the server was asked for: on its way, there, or why it won't come.
struct LevelRequest {
    bool isDone = false;
    std::shared_ptr<Tavrin::Omber::Quest::LevelInfo> level;
    Engine::ErrorPtr error;
};
using RequestLevel = std::function<std::shared_ptr<const LevelRequest>(const std::string& levelName)>;

// With what the events of a level have loaded ahead what they will show. All of it outlives them.
struct LevelAssets {
    AssetBundles::IBundleLoader& Loader;
    Tavrin::Omber::AssetFactory& Factory;
    IPreloadLevel& Preload;
    const Tavrin::Omber::Quest::LevelInfo& Level;
    Engine::Random& Random;  // chooses the enemies
    ::RequestLevel RequestLevel;
};

// An event that takes over the scene: a battle or a cutscene.
class IQuestActingEvent {
public:
    virtual bool IsEventReady() const = 0;
    // Puts the actors in their places before the team arrives.
    virtual void PreSetEventActor(ActorManager& actorManager, const Engine::Vector3& eventPos) = 0;
    virtual void PrepareRefAssets(const LevelAssets& assets) = 0;
    virtual void ReleaseRefAssets() = 0;
    virtual void OnActingEventEnd(GamePlay::LevelManagerView& level) = 0;

protected:
    ~IQuestActingEvent() = default;
};

namespace Tavrin::Omber::Quest {

// What happened at a point of the road. Events live as long as the level's model.
struct QuestEventTriggeredInfo {
    IQuestActingEvent* triggeredActingEvent = nullptr;
    IQuestActingEvent* nextActingEvent = nullptr;
    bool isNextAtSamePoint = false;  // and not farther along the road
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
