#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "quest/events/IQuestEventModel.h"
#include "quest/run/EnterQuestArgs.h"

class QuestBundleOperation;
namespace Tavrin::Omber::GUI {
class ILoadingView;
}

namespace Tavrin::Omber::Quest {

// A level whose assets are there, or on their way.
struct PreparedLevel {
    std::shared_ptr<LevelInfo> Level;  // a copy for this run, which its events remember
    std::shared_ptr<QuestBundleOperation> Assets;
};

// Loads the next level ahead while the player looks at a loading scene.
class SceneSwitchPresenter {
public:
    // All outlive it.
    SceneSwitchPresenter(GUI::ILoadingView& loadingView, Engine::App& app, const EnterQuestArgs& quest,
                         RequestLevel requestLevel)
        : _loadingView(loadingView), _app(app), _quest(quest), _requestLevel(std::move(requestLevel)) {}

    // Until the level can begin. Fails when something is missing without which it can't.
    Tessel::Routine Run(PreparedLevel& level);

private:
    std::shared_ptr<QuestBundleOperation> MakeOperation(const std::shared_ptr<IPreloadLevel>& preload) const;

    GUI::ILoadingView& _loadingView;
    Engine::App& _app;
    const EnterQuestArgs& _quest;
    const RequestLevel _requestLevel;
};

// Stands in each loading scene, above its loading page.
class SceneSwitchInstaller final : public Engine::Component {
public:
    // The quest and the level outlive the routine.
    Tessel::Routine Resolve(Engine::App& app, const EnterQuestArgs& quest, RequestLevel requestLevel,
                            PreparedLevel& level);
};

}  // namespace Tavrin::Omber::Quest
