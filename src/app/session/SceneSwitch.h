#pragma once

#include <memory>
#include <string>

#include "app/session/Job.h"
#include "engine/core/Error.h"
#include "engine/scene/Scenes.h"

namespace Tavrin::Omber {

struct Session;

// What stands in the present scene and runs it. Throws when nobody does.
template <class T>
T& FindInScene(Engine::App& app) {
    if (T* const found = app.Part<Engine::Scenes>().Find<T>()) return *found;
    throw Engine::Exception("the scene has no " + std::string(Engine::ShortTypeName<T>()));
}

// Each brings a scene in the place of the present one, as soon as its pictures can be drawn, and fails when there is
// no such scene.
Job ShowScene(Engine::App& app, std::shared_ptr<Engine::SceneLoad> load);
// From the bundle "scene".
Job ShowScene(Session& session, std::string name);
// The same for a quest: whatever was read ahead comes much later now, and goes.
Job ShowQuestScene(Session& session, std::string name);
// Reads the menus and the loading page before them, so that they come at once when they are first asked for.
Tessel::Routine LoadScenesAhead(Session& session);
// Behind a loading page, unless it takes but a moment, on which the player waits for a job as well. The scene comes
// even if that fails.
Job ShowSceneAfter(Session& session, std::string name, Job job);

}  // namespace Tavrin::Omber
