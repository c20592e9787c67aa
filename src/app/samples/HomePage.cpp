#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "data/design/GameData.h"
#include "engine/assets/Assets.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"
#include "metagame/home/AnnouncementPanel.h"
#include "metagame/home/ChapterSelectorView.h"
#include "metagame/home/MainPagePanel.h"

namespace Tavrin::Omber {

using namespace GUI;

// Every chapter that there is, before the sky that all pages share.
Tessel::Routine RunHomePage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    const Engine::OwnedObject ground(
        Engine::Instantiate(app.Part<Engine::Assets>().Load<Engine::Template>("pages/menu/ground")));
    InitializeParts(page, stage.Services());
    auto& panel = *page.Get<MainPagePanel>();
    std::vector<const ChapterData*> chapters;
    for (const auto& [id, chapter] : stage.Services().data.Chapters) {
        if (chapter.Category != ChapterCategory::Tutorial) chapters.push_back(&chapter);
    }

    std::size_t shown = 0;
    const auto show = [&](int step) {
        shown = (shown + chapters.size() + static_cast<std::size_t>(step)) % chapters.size();
        const ChapterData& chapter = *chapters[shown];
        panel.TriggerCategoryButton(chapter.Category);
        panel.ChapterSelector().DisplayChapter(chapter.Name, chapter.Title, chapter.IsLock);
        panel.DisplayMainImage(chapter.MainImage, -step, chapter.IsLock);
    };
    Engine::Connections connections;
    panel.ChapterSelector().DisplayIndicator(true, true);
    panel.ChapterSelector().NextChapterEvent.Connect(connections, [&] { show(1); });
    panel.ChapterSelector().PrevChapterEvent.Connect(connections, [&] { show(-1); });
    show(0);
    co_yield stage.Run();
}

Tessel::Routine RunNewsPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    InitializeParts(page, stage.Services());
    auto& panel = *page.Get<AnnouncementPanel>();
    Engine::Connections connections;
    panel.OnReadingAnnouncement.Connect(connections,
                                        [&](const std::string& id) { stage.Work.Add(panel.ExpandAnnouncement(id)); });
    std::vector<AnnouncementViewData> news;
    for (const char* title : {"Weather", "Ferry leaves at once", "Closing sale enters its twelfth year"}) {
        news.push_back({.id = title,
                        .title = title,
                        .content = "Today: evening, warm, light from the west. Tomorrow: see above.",
                        .timestamp = app.Clock().LocalNow(),
                        .isReadBefore = news.size() > 1});
    }
    stage.Work.Add(panel.Enter(std::move(news)));
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
