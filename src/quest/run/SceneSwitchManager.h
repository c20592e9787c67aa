#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "async/executors/Executor.h"
#include "async/monads/Job.h"
#include "quest/events/IQuestEventModel.h"
#include "quest/run/EnterQuestArgs.h"
#include "ui/shell/ILoadingOverlayView.h"

class IBattleTutorialManager;
class ILevelTutorialManager;
namespace Engine {
class App;
}
namespace Tavrin::Omber {
struct QuestEndInfo;
}
namespace Tavrin::Omber::Analytics {
class IAnalytics;
}
namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}

namespace Tavrin::Omber::Quest {

struct PreparedLevel;

// Plays a quest: a loading scene, a level, and so on for as long as levels lead to others.
class SceneSwitchManager {
public:
    // All outlive it.
    struct Services {
        Engine::App& App;
        Common::IBackButtonRegister& BackButtonRegister;
        // Brings a scene of the bundle "scene" in the place of the present one.
        std::function<Tessel::Job(const std::string& name)> ShowScene;
        // From the server; none when it has no such level.
        std::function<Tessel::MonadPtr<std::shared_ptr<LevelInfo>>(const std::string& levelName)> GetLevelData;
        // Each may be none.
        std::function<int()> GetPlayerGem;
        std::function<void(const QuestEndInfo&)> Won;  // as soon as it is certain; the last level still ends then
        Engine::Ref<GUI::ILoadingOverlayView> LoadingOverlay;
        Analytics::IAnalytics* Analytics = nullptr;
        std::shared_ptr<ILevelTutorialManager> LevelTutorials;
        std::shared_ptr<IBattleTutorialManager> BattleTutorials;
    };
    explicit SceneSwitchManager(Services services) : _services(std::move(services)) {}

    // Once; the manager outlives the routine. A quest that can't go on ends with an error as its result. Fails when a
    // scene is missing.
    Tessel::Routine FightQuest(EnterQuestArgs args, Tessel::IReturn<std::optional<QuestEndInfo>>& ret);

private:
    Tessel::Routine PreLoadQuestData(PreparedLevel& level);
    Tessel::Routine FightSubQuest(PreparedLevel level);
    std::shared_ptr<const LevelRequest> RequestLevel(const std::string& levelName);

    Services _services;
    std::shared_ptr<BattleData> _battleData;
    EnterQuestArgs _quest;  // with the level that it has come to
    Tessel::Executor _requests;
};

}  // namespace Tavrin::Omber::Quest
