/*
 * Loads a scene's templates step by step, giving up the frame after each step, and only then
 * begins the scene load.
 */
#include "assets/SceneInParts.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TemplatesAhead.h"

namespace Tavrin::Dunmore {

using namespace Engine;
using namespace Tessel;
using LoadPtr = std::shared_ptr<SceneLoad>;

namespace {

struct LoadAndParts {
    TemplatesAhead parts;
    LoadPtr load;
};

}  // namespace

MonadPtr<LoadPtr> LoadSceneInParts(App& app, std::string scene, SceneMode mode) {
    return Monad::Do<LoadPtr>([&app, scene = std::move(scene), mode](IReturn<LoadPtr>& job) -> Routine {
        const auto kept = std::make_shared<LoadAndParts>(TemplatesAhead(app.Part<Assets>(), scene));
        while (kept->parts.LoadNext()) co_yield NextFrame;
        kept->load = app.Part<Scenes>().LoadScene(scene, mode);
        // This pointer points at the load but owns the whole of kept, so the templates live as
        // long as anyone holds it.
        job.Accept(LoadPtr(kept, kept->load.get()));
    });
}

}  // namespace Tavrin::Dunmore
