/*
 * Plays one page by itself until the back key goes down, and finds the sample code that belongs to
 * a page. PageAlone loads the template and hands one coroutine to its executor, which the app's
 * update phase resumes. That coroutine waits for the pictures, makes the page, and drives the
 * page's own code in a second executor inside its frame. When the back key ends the coroutine, the
 * outer executor is empty and the program quits.
 */
#include "app/samples/SamplePages.h"

#include <algorithm>

#include "async/executors/Coroutine.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/render/PictureLoads.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "ui/shell/UIPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::Coroutine;
using Tessel::NextFrame;
using Tessel::Routine;

// Each has a file of its own, or shares one with its like.
SampleCode RunAccountPage, RunChallengeQuestsPage, RunFiguresPage, RunGemsPage, RunGuildChatPage,
    RunGuildEnrollmentPage, RunGuildMarketPage, RunGuildMembersPage, RunGuildPrestigePage, RunHeroPage, RunHeroesPage,
    RunHomePage, RunLessonPage, RunLoginPage, RunMailboxPage, RunMissionsPage, RunNewsPage, RunOpenAlreadyPage,
    RunPanelsPage, RunRegionQuestsPage, RunSamplesPage, RunSettingsPage, RunShopPage, RunSummaryPage, RunSummonedPage,
    RunTalkPage, RunTeamPage, RunWidgetsPage;

namespace {

// The names carry the "pages/" prefix that PageAlone puts before its argument. The search goes
// from the top and needs no sorting, so a new entry may stand anywhere. One function may serve
// several templates, as RunLoginPage does.
constexpr SamplePage kPages[] = {
    {"pages/account/information-management", RunAccountPage},
    {"pages/account/tavrin-pass", RunLoginPage},
    {"pages/account/tavrin-pass-guest", RunLoginPage},
    {"pages/figures", RunFiguresPage},
    {"pages/guild/chat", RunGuildChatPage},
    {"pages/guild/enrollment", RunGuildEnrollmentPage},
    {"pages/guild/members", RunGuildMembersPage},
    {"pages/guild/market", RunGuildMarketPage},
    {"pages/guild/prestige", RunGuildPrestigePage},
    {"pages/hero", RunHeroPage},
    {"pages/heroes", RunHeroesPage},
    {"pages/home", RunHomePage},
    {"pages/lesson", RunLessonPage},
    {"pages/mailbox", RunMailboxPage},
    {"pages/missions", RunMissionsPage},
    {"pages/news", RunNewsPage},
    {"pages/open_already", RunOpenAlreadyPage},
    {"pages/panels", RunPanelsPage},
    {"pages/quest/talk", RunTalkPage},
    {"pages/quests/challenge", RunChallengeQuestsPage},
    {"pages/quests/region", RunRegionQuestsPage},
    {"pages/samples", RunSamplesPage},
    {"pages/settings", RunSettingsPage},
    {"pages/store/gems", RunGemsPage},
    {"pages/store/shop", RunShopPage},
    {"pages/summary", RunSummaryPage},
    {"pages/summoned", RunSummonedPage},
    {"pages/team", RunTeamPage},
    {"pages/widgets", RunWidgetsPage},
};

// Its code fills the page first, and goes on while it comes in.
Routine Show(App& app, AssetRef<Template> source, std::string name) {
    while (!app.Part<PictureLoads>().AreReady()) co_yield NextFrame;
    SceneObject& page = *Instantiate(source);
    const SamplePage* const sample = FindSamplePage(name);
    // Lives in this coroutine's frame, so the page's code goes away together with Show. A page
    // without an entry is shown all the same, with nothing added here.
    Tessel::Executor code;
    if (sample) code.Add(sample->run(app, page));
    // A step of no time: the code gets as far as its first wait before the page has had a frame of
    // its own.
    code.Resume(0);
    co_yield NextFrame;  // the page has found its sizes
    if (auto* const panel = page.Get<UIPanel>()) co_yield Coroutine::Spawn(GUI::UIPanelExtensions::PlayEnter(panel));
    while (!app.Part<Input>().WentDown(InputKey::Back)) {
        code.Resume(Coroutine::Delta());
        co_yield NextFrame;
    }
}

}  // namespace

// The whole name has to match: "pages/hero" is found, "hero" is not. The pointer leads into the
// constant table, so it stays good and nobody has to free it.
const SamplePage* FindSamplePage(std::string_view name) {
    const auto found = std::ranges::find(kPages, name, &SamplePage::name);
    return found == std::end(kPages) ? nullptr : found;
}

PageAlone::PageAlone(App& app, const std::string& name) {
    const auto source = app.Part<Assets>().Load<Template>("pages/" + name);
    if (!source) throw Exception("there is no page \"" + name + "\"");
    // Show takes the template and the name by value, because it goes on after this constructor has
    // returned.
    _executor.Add(Show(app, source, "pages/" + name));
    // The callback holds this, so the object has to stay in its place for as long as the app runs
    // its updates.
    app.At(Phase::Update, 0, [this, &app] {
        _executor.Resume(app.Clock().Delta());
        if (_executor.Empty()) app.Quit();
    });
}

}  // namespace Tavrin::Omber
