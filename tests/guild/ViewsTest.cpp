#include "app/samples/PageTest.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "guild/enrollment/GuildCreatePopupPanel.h"
#include "guild/enrollment/GuildEnrollmentPagePanel.h"
#include "guild/home/GuildHomePagePanel.h"
#include "guild/members/GuildBattlerCameraAdjuster.h"
#include "guild/members/GuildMemberListPanel.h"
#include "guild/members/GuildPersonalInfoPopupPanel.h"
#include "guild/prestige/GuildDonatePopupPanel.h"
#include "guild/store/GuildStorePanel.h"
#include "guild/tab/GuildManagementPagePanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"

using namespace Tavrin::Omber::GUI::Guild;
using Tavrin::Tessel::Routine;

namespace {

struct GuildViewsTest : PageTest {};

TEST_F(GuildViewsTest, EachPageCanSayWhatStandsInTheWay) {
    const InformPanel& notice = *stage.Services().dialogs->informPanelMedium;
    const auto says = [&](const char* text, Routine saying) {
        const auto job = stage.Work.Add(std::move(saying));
        Run(20);
        ASSERT_TRUE(notice.IsShown()) << text;
        EXPECT_EQ(Text(notice.Object(), "Window/Place/Window/Text").substr(0, std::string_view(text).size()), text);
        PressBack();
        Run(20);
        EXPECT_TRUE(job->Finished()) << text;
    };
    says("You have knocked",
         stage.Make("pages/guild/enrollment").Get<GuildEnrollmentPagePanel>()->DisplayOverApplyLimitationPanel());
    says("Another guild has that name",
         stage.Make("pages/guild/create").Get<GuildCreatePopupPanel>()->DisplayGuildNameDuplicatedPanel());
    says("There are as many deputies", Part<GuildMemberListPanel>(stage.Make("pages/guild/members"), "Front/Way/Team")
                                           .DisplayDeputyLeaderNumExceedPanel());
    says(
        "Thank you.",
        Part<GuildDonatePopupPanel>(stage.Make("pages/guild/prestige"), "Popups/Donate").DisplayDonateSucceededPanel());
    GuildStorePanel& market = *stage.Make("pages/guild/market").Get<GuildStorePanel>();
    says("That offer went off", market.DisplayGuildStoreCommodityExpiredContent());
    says("Not enough medals.", market.DisplayGuildStoreInSufficientMedalContent());
}

TEST_F(GuildViewsTest, AProfileHasAFaceBeforeItsOwnHasCome) {
    const Engine::SceneObject& page = stage.Make("pages/guild/profile");
    GuildPersonalInfoViewData data;
    data.PortraitId = "h0002s3";
    page.Get<GuildPersonalInfoPopupPanel>()->SetData(data);
    const auto& face = Part<Engine::Image>(page, "Window/Portrait/Face");
    EXPECT_TRUE(face.IsEnabled() && face.Sprite());
}

TEST_F(GuildViewsTest, NothingFliesAboutTheTable) {
    const Engine::SceneObject& frame = stage.Make("pages/guild/frame");
    const Engine::SceneObject& far = *frame.FindChild("Ground/Hall/Air/Far");
    auto& hall = *frame.Get<GuildManagementPagePanel>();
    auto& table = *stage.Make("pages/guild/home").Get<GuildHomePagePanel>();
    table.Initialize(hall.BackgroundPanel());
    const auto isSeen = [&](Routine change) {
        stage.Work.Add(std::move(change));
        Run(20);
        return far.IsActive();
    };
    EXPECT_TRUE(isSeen(hall.PreEnter()));
    EXPECT_FALSE(isSeen(table.Enter()));
    EXPECT_TRUE(isSeen(table.Leave()));
}

TEST_F(GuildViewsTest, FiguresFillAsMuchOfTheirPicture) {
    Engine::SceneObject& page = *Engine::SceneObject::Create("Page", nullptr, Engine::Space::Rect);
    auto& canvas = *page.AddComponent<Engine::Canvas>();
    canvas.SetMode(Engine::CanvasMode::Camera);
    canvas.SetCamera(app.Create("Camera")->AddComponent<Engine::Camera>());
    auto& scaler = *page.AddComponent<Engine::CanvasScaler>();
    auto& camera = *app.Create("Eye", &page)->AddComponent<Engine::Camera>();
    camera.Object().AddComponent<GuildBattlerCameraAdjuster>();
    for (const auto mode : {Engine::ScaleMode::Expand, Engine::ScaleMode::Shrink, Engine::ScaleMode::Match}) {
        scaler.SetMode(mode);
        for (const auto& [width, height] : {std::pair{1920, 1080}, {1280, 720}, {3840, 1080}, {1440, 1080}}) {
            app.SetScreen(width, height);
            Run();
            const float unit = page.Transform().LocalScale().y;  // of the canvas, in the world
            EXPECT_NEAR(unit / (2 * camera.halfHeight), 1 / 1080.0f, 1e-6f) << width << " " << height;
        }
    }
}

}  // namespace
