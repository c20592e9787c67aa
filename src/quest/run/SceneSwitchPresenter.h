#pragma once

#include "engine/scene/Component.h"
#include "quest/events/IQuestEventModel.h"
#include "quest/run/SceneSwitchData.h"

namespace Tavrin::Omber::GUI {
class ILoadingView;
}

namespace Tavrin::Omber::Quest {

// Loads the next level ahead while the player looks at a loading scene.
class SceneSwitchPresenter {
public:
    // All but the data outlive it.
    SceneSwitchPresenter(GUI::ILoadingView& loadingView, Engine::App& app, SceneSwitchData data,
                         RequestLevel requestLevel)
        : _loadingView(loadingView), _app(app), _data(std::move(data)), _requestLevel(std::move(requestLevel)) {}

    // Until the level can begin. Fails when something is missing without which it can't.
    Tessel::Routine Run(PreparedLevel& level);

private:
    std::shared_ptr<QuestBundleOperation> MakeOperation(const std::shared_ptr<IPreloadLevel>& preload) const;

    GUI::ILoadingView& _loadingView;
    Engine::App& _app;
    const SceneSwitchData _data;
    const RequestLevel _requestLevel;
};

// Stands in each loading scene, above its loading page.
class SceneSwitchInstaller final : public Engine::Component {
public:
    // The level outlives the routine.
    Tessel::Routine Resolve(Engine::App& app, SceneSwitchData data, RequestLevel requestLevel, PreparedLevel& level);
};

}  // namespace Tavrin::Omber::Quest
