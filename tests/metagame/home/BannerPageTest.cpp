#include <gtest/gtest.h>

#include <thread>

#include "app/samples/PageTest.h"
#include "engine/core/Desktop.h"
#include "engine/net/LoopbackServer.h"
#include "engine/render/Pictures.h"
#include "engine/ui/ScrollView.h"
#include "metagame/home/BannerPagePresenter.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;

struct BannerPageTest : PageTest {
    SceneObject& page = stage.Make("pages/banners");
    BannerPagePresenter presenter{
        [this] { return std::shared_ptr<IBannerPageView>(std::shared_ptr<void>(), page.Get<BannerPagePanel>()); },
        stage.Services().user, app.Part<Engine::Browser>()};
    std::vector<std::string> led;  // where the banners did
    Engine::Connections connections;

    BannerPageTest() {
        page.SetActive(false);
        presenter.OnSwitchToChapter.Connect(connections, [this](const auto& id) { led.push_back("chapter " + id); });
        presenter.OnSwitchToGashapon.Connect(connections, [this](const auto& id) { led.push_back("pack " + id); });
        presenter.OnSwitchToStore.Connect(connections,
                                          [this](int no) { led.push_back("store " + std::to_string(no)); });
    }
    static std::string Banner(int order, int action, const std::string& value, const std::string& picture) {
        return R"({"order": )" + std::to_string(order) + R"(, "action": )" + std::to_string(action) +
               R"(, "actionValue": ")" + value + R"(", "bannerUrls": {"en_US": {"banner": ")" + picture +
               R"(", "cover": ")" + picture + R"("}}})";
    }
    void Open(const std::string& banners) {
        answers["/p/banners"] = R"({"banners": [)" + banners + "]}";
        stage.Work.Add(presenter.Run());
        Run(40);
    }
    SceneObject& BannerAt(std::size_t index) const {
        return *page.FindChild("Way/Strip/View/Content")->Children().at(index + 1);  // after the sample
    }
    void PressBanner(std::size_t index) {
        BannerAt(index).Get<Engine::Button>()->Click();
        Run();
    }
};

TEST_F(BannerPageTest, ABannerLeadsToItsPlace) {
    const struct {
        int action;
        std::string value, place;
    } cases[] = {{0, "2", "chapter 2"}, {1, "7", "pack 7"}, {2, "", "store 2"}, {3, "", "store 3"}};
    for (const auto& [action, value, place] : cases) {
        led.clear();
        Open(Banner(2, 5, "", "http://host.test/b.png") + "," + Banner(1, action, value, "http://host.test/a.png"));
        Press(page, "Way/Cover");
        EXPECT_THAT(led, ElementsAre(place));
        Run(40);
        EXPECT_FALSE(page.IsActive()) << place;
    }
}

TEST_F(BannerPageTest, OthersStay) {
    Open(Banner(1, 4, "https://omber.example/privacy", "") + "," + Banner(2, 4, "file:///etc/passwd", "") + "," +
         Banner(3, 4, "calc.exe; rm -r /", "") + "," + Banner(4, 5, "", "") + "," + Banner(5, 77, "", ""));
    for (std::size_t i = 0; i < 5; ++i) {
        PressBanner(i);
        Press(page, "Way/Cover");
    }
    EXPECT_THAT(app.Opened(), ElementsAre("https://omber.example/privacy"));
    EXPECT_TRUE(page.IsActive());
    EXPECT_THAT(led, IsEmpty());
}

TEST_F(BannerPageTest, AnArrowTurnsTheStripAndIsHeard) {
    std::string banners;
    for (int i = 0; i < 7; ++i) banners += (i ? "," : "") + Banner(i, 5, "", "");
    Open(banners);
    const auto& strip = Part<Engine::ScrollView>(page, "Way/Strip/View");
    const struct {
        const char* arrow;
        float place;
    } touches[] = {
        {"Way/Strip/Right", 0.75f}, {"Way/Strip/Right", 1}, {"Way/Strip/Left", 0.25f}, {"Way/Strip/Left", 0}};
    for (const auto& [arrow, place] : touches) {
        const std::size_t heard = app.Sounds().size();
        Press(page, arrow);
        Run(20);
        EXPECT_NEAR(strip.HorizontalPosition(), place, 1e-3f) << arrow;
        EXPECT_EQ(app.Sounds().size(), heard + 1) << arrow;
    }
}

TEST_F(BannerPageTest, WithoutAnswerThereAreEmptyPlaces) {
    stage.Work.Add(presenter.Run());
    Run(40);
    EXPECT_TRUE(BannerAt(2).IsActive());
    EXPECT_TRUE(page.FindChild("Way/Empty")->IsActive()) << "and a word why";
    EXPECT_NE(Text(page, "Way/Empty"), "Nothing is on. Except the sun.") << "nobody has said that";
    PressBanner(2);
    Press(page, "Way/Cover");
    EXPECT_THAT(led, IsEmpty());
    PressBack();
    Run(40);
    EXPECT_FALSE(page.IsActive());
}

// What isn't a picture for a page fails, and the others come.
TEST(WebPicturesTest, HostsMaySendAnything) {
    const std::string png = Engine::WritePng(Engine::Pixels(352, 160));
    LoopbackServer server;
    server.Get("/(.*)", [&](const httplib::Request& request, httplib::Response& response) {
        const std::string name = request.matches[1];
        if (name == "good.png") response.set_content(png, "image/png");
        if (name == "page.png") response.set_content("<html>Buy now!</html>", "image/png");
        if (name == "cut.png") response.set_content(png.substr(0, png.size() / 2), "image/png");
        if (name == "enormous.png") response.set_content(Engine::WritePng(Engine::Pixels(4096, 16)), "image/png");
        if (name == "endless.png") response.set_content(std::string(9 << 20, 'x'), "image/png");
        if (name == "missing.png") response.status = 404;
    });
    server.Start();
    const std::string host = server.Address("/");
    Engine::TestApp app;
    auto& http = app.Install(std::make_unique<Engine::Http>(app));
    WebPictures pictures;
    const auto load = [&](const std::string& name) {
        const auto job = pictures.Load(http, host + name);
        Tessel::Coroutine work(job->Do());
        while (!work.Finished()) {
            app.Frames(1);
            work.Resume(0);
            std::this_thread::yield();
        }
        return job->Error() ? 0 : job->Result()->texture->Width();
    };
    EXPECT_EQ(load("good.png"), 352);
    for (const char* bad : {"page.png", "cut.png", "enormous.png", "endless.png", "missing.png"}) {
        EXPECT_EQ(load(bad), 0) << bad;
    }
    EXPECT_EQ(load("good.png"), 352) << "once more";
}

}  // namespace
