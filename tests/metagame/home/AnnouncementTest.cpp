#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "metagame/home/AnnouncementPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/WarningPanels.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;
using testing::ElementsAre;

std::string Item(const std::string& id) {
    return R"({"Id": ")" + id + R"(", "Timestamp": 1778609040000, "Title": "About )" + id +
           R"(", "Content": "All there is to say."})";
}

struct AnnouncementTest : PageTest {
    SceneObject& page = stage.Make("pages/news");
    const Wendle::WendleClient client{app.Http(), app.Clock(), "http://news.test", "omber"};
    std::optional<Engine::HttpResponse> feed;  // none: nobody is there
    std::unique_ptr<AnnouncementPresenter> presenter = Make();

    AnnouncementTest() {
        page.SetActive(false);
        app.Http().answer = [this](const auto&) { return feed; };
    }
    std::unique_ptr<AnnouncementPresenter> Make() {
        return std::make_unique<AnnouncementPresenter>(
            [this] {
                return std::shared_ptr<IAnnouncementView>(std::shared_ptr<void>(), page.Get<AnnouncementPanel>());
            },
            stage.Services(), client);
    }
    void Publish(const std::string& items) { feed = Engine::HttpResponse{200, "[" + items + "]"}; }
    Engine::ErrorPtr Refresh() {
        const auto job = Tessel::Monad::Do<Tessel::None>(
            [this](Tessel::IReturn<Tessel::None>& ret) { return presenter->RefreshAnnouncementStatus(ret); });
        stage.Work.Add(job->Do());
        Run();
        return job->Error();
    }
    void Open() {
        stage.Work.Add(presenter->Run());
        Run(40);
    }
    std::vector<SceneObject*> Rows() const {
        std::vector<SceneObject*> rows;
        for (SceneObject* row : page.FindChild("Way/Panel/View/Content")->Children()) {
            if (row->IsActiveSelf() && row->Get<AnnouncementElement>()) rows.push_back(row);
        }
        return rows;
    }
    void PressRow(std::size_t index) {
        Rows().at(index)->Get<AnnouncementElement>()->Press();
        Run(30);
    }
    // How high the rows stand.
    std::vector<float> Heights() const {
        std::vector<float> heights;
        for (const SceneObject* row : Rows()) heights.push_back(row->Rect()->Height());
        return heights;
    }
};

TEST_F(AnnouncementTest, WhatWasReadIsRemembered) {
    Publish(Item("sale") + "," + Item("weather"));
    EXPECT_FALSE(Refresh());
    EXPECT_TRUE(presenter->HasNewAnnouncements());
    Open();
    EXPECT_TRUE(presenter->HasNewAnnouncements()) << "opening the page reads nothing";
    EXPECT_THAT(Heights(), ElementsAre(175, 175));
    PressRow(0);
    EXPECT_THAT(Heights(), ElementsAre(175 + 291, 175));
    PressRow(1);
    EXPECT_THAT(Heights(), ElementsAre(175, 175 + 291));
    EXPECT_FALSE(presenter->HasNewAnnouncements());
    PressRow(1);
    EXPECT_THAT(Heights(), ElementsAre(175, 175));
    PressBack();

    stage.Work.Clear();
    presenter = Make();  // the game begins anew
    Refresh();
    EXPECT_FALSE(presenter->HasNewAnnouncements());
    Publish(Item("weather"));
    Refresh();
    Publish(Item("sale") + "," + Item("weather"));
    Refresh();
    EXPECT_TRUE(presenter->HasNewAnnouncements()) << "what comes back to the feed is new again";
}

TEST_F(AnnouncementTest, ADeadFeedIsToldOfOnce) {
    Publish(Item("sale"));
    Refresh();
    for (const auto& dead : {std::optional<Engine::HttpResponse>(), {{200, "<html>Under construction</html>"}}}) {
        feed = dead;
        EXPECT_TRUE(Refresh());
        EXPECT_TRUE(presenter->HasNewAnnouncements()) << "it stays as it was";
        Open();
        const SceneObject& warning = *stage.Services().dialogs->warning->Object().FindChild("Question");
        ASSERT_TRUE(warning.IsActive());
        PressBack();
        Run(40);
        EXPECT_FALSE(warning.IsActive());
        EXPECT_EQ(Rows().size(), 1u) << "the news of the last time";
        PressBack();
        Run(40);
        EXPECT_FALSE(page.IsActive());
    }
}

}  // namespace
