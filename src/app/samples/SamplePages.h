#pragma once

#include <string>
#include <string_view>

#include "async/executors/Executor.h"

namespace Engine {
class App;
class SceneObject;
}  // namespace Engine

namespace Tavrin::Omber {

// A page's code with data for those who look at it. It makes the page's presenter as the game does, with what a
// PageStage gives it, and runs as long as the page is to be seen.
using SampleCode = Tessel::Routine(Engine::App& app, Engine::SceneObject& page);

struct SamplePage {
    std::string_view name;  // of its template
    SampleCode* run;
};

// None for a page without code.
const SamplePage* FindSamplePage(std::string_view name);

// Shows one page by itself, until the back key ends the program.
class PageAlone {
public:
    // Throws when there is no page of this name.
    PageAlone(Engine::App& app, const std::string& name);

private:
    Tessel::Executor _executor;
};

}  // namespace Tavrin::Omber
