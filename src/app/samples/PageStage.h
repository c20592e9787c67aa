#pragma once

#include <memory>
#include <string>
#include <vector>

#include "async/executors/Executor.h"
#include "data/analytics/AnalyticsMock.h"
#include "data/design/GameData.h"
#include "data/player/LocalStorage.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber {

// All that the menus would give a page, for those who look at it alone, and for its tests: the real tables, and a
// player that is prepared for the server. That itself isn't there; a test answers in its place.
class PageStage {
public:
    // Other assets than those that authors write outlive it.
    explicit PageStage(Engine::App& app, const std::string& player = "rich", Dunmore::IAssetSession* assets = nullptr);
    PageStage(const PageStage&) = delete;
    PageStage& operator=(const PageStage&) = delete;
    ~PageStage();

    const GUI::PageServices& Services() const { return *_services; }
    // A copy of a page or part of one on a canvas, ready for use. It goes with the stage.
    Engine::SceneObject& Make(const std::string& page);

    // Of presenters, and the back key.
    Tessel::Executor Work;
    // Does the work for as long as it is run.
    Tessel::Routine Run();

private:
    Engine::App& _app;
    std::vector<Engine::Ref<Engine::SceneObject>> _objects;
    const std::shared_ptr<Dunmore::IAssetSession> _assets;
    const GameData _data;
    LocalStorage _storage;
    Common::BackButtonIntermediate _backButton;
    Analytics::AnalyticsMock _analytics;
    const std::shared_ptr<Backend::IBackendUser> _user;
    std::unique_ptr<const GUI::PageServices> _services;
};

}  // namespace Tavrin::Omber
