#pragma once

#include <string>
#include <string_view>

#include "async/executors/Executor.h"
#include "engine/core/Error.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
class App;
}

namespace Tavrin::Omber {

// A page's code with data for those who look at it. It makes the page's presenter as the game does, with what a
// PageStage gives it, and runs as long as the page is to be seen.
using SampleCode = Tessel::Routine(Engine::App& app, Engine::SceneObject& page);
SampleCode RunAccountPage, RunChallengeQuestsPage, RunFiguresPage, RunGemsPage, RunGuildChatPage,
    RunGuildEnrollmentPage, RunGuildMarketPage, RunGuildMembersPage, RunGuildPrestigePage, RunHeroPage, RunHeroesPage,
    RunHomePage, RunLessonPage, RunLoginPage, RunMailboxPage, RunMissionsPage, RunNewsPage, RunOpenAlreadyPage,
    RunPanelsPage, RunRegionQuestsPage, RunSamplesPage, RunSettingsPage, RunShopPage, RunSummaryPage, RunSummonedPage,
    RunTalkPage, RunTeamPage, RunWidgetsPage;

struct SamplePage {
    std::string_view name;  // of its template
    SampleCode* run;
};

// A part that a page's code needs. Throws when it isn't there.
template <class T>
T& PartOf(const Engine::SceneObject& page, std::string_view path) {
    const Engine::SceneObject* const object = page.FindChild(path);
    T* const part = object ? object->Get<T>() : nullptr;
    if (part) return *part;
    throw Engine::Exception("\"" + page.Name() + "\" has no " + std::string(Engine::ShortTypeName<T>()) + " at \"" +
                            std::string(path) + "\"");
}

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
