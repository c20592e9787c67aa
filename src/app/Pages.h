#pragma once

#include <functional>
#include <string>

#include "async/executors/Routine.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
class App;
class Graphic;
class Template;
}  // namespace Engine

namespace Tavrin::Omber {

using Tessel::Routine;

// Shows one page at a time; a curtain falls between two of them.
class Pages {
public:
    explicit Pages(Engine::App& app);

    // The page pages/<name>.template.json comes in by the motions of its UIPanel, if it has one, as soon as `fill` has
    // put in what it shows. A page that can't be read is logged, and the one before stays.
    Routine Show(std::string name, std::function<void(Engine::SceneObject& page)> fill = {});
    // Until this button of the page is clicked, or the back key is pressed.
    Routine WaitForButton(std::string path);
    // Whether the back key ended the last wait.
    bool WentBack() const { return _wentBack; }

    Engine::SceneObject* Current() const { return _page.Get(); }

private:
    Routine MoveCurtain(float alpha, float seconds);

    Engine::App& _app;
    Engine::Ref<Engine::Graphic> _curtain;
    Engine::Ref<Engine::SceneObject> _page;
    Engine::AssetRef<Engine::Template> _source;
    bool _wentBack = false;
};

}  // namespace Tavrin::Omber
