#include "ui/shell/AmountPopup.h"

#include <gtest/gtest.h>

#include "app/Content.h"
#include "assets/LooseAssetLoader.h"
#include "async/executors/Executor.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/common/GameAudio.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;

// Things are sold for 40 each.
struct AmountPopupTest : testing::Test {
    Engine::TestApp app;
    SceneObject *popup = nullptr, *dialogs = nullptr;
    std::shared_ptr<Dunmore::IAssetSession> assets;
    Omber::Common::BackButtonIntermediate back{app.Input()};
    Engine::ErrorPtr refusal;
    int sold = 0;
    Tessel::MonadPtr<bool> sale;
    Tessel::Executor executor;

    AmountPopupTest() {
        Omber::OpenContent(app, "content", "build/content");
        assets = Omber::LooseAssetLoader(app).CreateSession();
        popup = Make("pages/dialogs/sell");
        dialogs = Make("pages/dialogs");
        auto& audio = app.Part<Omber::Common::Audio::GameAudio>().Presenter();
        auto& common = *dialogs->Get<CommonDialogs>();
        common.Initialize(back, &audio);
        popup->Get<AmountPopup>()->Initialize({.checkPanel = *common.checkPanelSmall,
                                               .informPanel = *common.informPanelSmall,
                                               .assetSession = *assets,
                                               .audioPresenter = audio,
                                               .backButtonRegister = back,
                                               .sending = {}});
        executor.Add(back.CheckBackButtonState());
    }
    SceneObject* Make(const char* name) {
        SceneObject* page = app.Load(R"({"name": "Page", "rect": {}, "components": [{"type": "Canvas"}]})");
        return Engine::Instantiate(app.Part<Engine::Assets>().Load<Engine::Template>(name), {.parent = page});
    }
    void Open(int owned) {
        sale = popup->Get<AmountPopup>()->Run(
            {"Item/item_name_109", Omber::BrenvaleAssetType::ItemIconMid, "thread_M", owned, 40}, [this](int amount) {
                if (refusal) return Tessel::Monad::Failed<Tessel::None>(refusal);
                sold += amount;
                return Tessel::Monad::NoneMonad();
            });
        executor.Add(sale->Do());
        Run();
    }
    void Run() {
        for (int i = 0; i < 4; ++i) {
            app.Frames(1);
            executor.Resume(1 / 60.0f);
        }
    }
    void Press(SceneObject* on, const char* button) {
        on->FindChild(button)->Get<Engine::Button>()->Clicked.Raise();
        Run();
    }
    void Slide(float share) { popup->FindChild("Window/Slider")->Get<Engine::Slider>()->SetValue(share); }
    std::string Shown() const {
        const auto text = [&](const char* label) { return popup->FindChild(label)->Get<Engine::Label>()->Text(); };
        return text("Window/Exchange/Amount") + " for " + text("Window/Exchange/Gain");
    }
    bool CanSell() const { return popup->FindChild("Window/Buttons/Yes")->Get<Engine::Button>()->IsInteractable(); }
};

TEST_F(AmountPopupTest, CountsWhatIsChosen) {
    const struct {
        int owned;
        float share;
        const char* shown;
    } cases[] = {{3, 0.5f, "x2 for 80"}, {5, 0.5f, "x2 for 80"}, {5, 1, "x5 for 200"}, {0, 1, "x0 for 0"}};
    for (const auto& [owned, share, shown] : cases) {
        Open(owned);
        EXPECT_EQ(Shown(), "x0 for 0");
        EXPECT_FALSE(CanSell());
        Slide(share);
        EXPECT_EQ(Shown(), shown) << owned << ", " << share;
        EXPECT_EQ(CanSell(), owned > 0);
        for (int i = 0; i < 7; ++i) Press(popup, "Window/More");
        EXPECT_TRUE(Shown().starts_with("x" + std::to_string(owned)));
        for (int i = 0; i < 7; ++i) Press(popup, "Window/Fewer");
        EXPECT_EQ(Shown(), "x0 for 0");
        app.Press(Engine::InputKey::Back);
        Run();
        EXPECT_FALSE(popup->IsActive());
        EXPECT_FALSE(sale->Result() || sale->Error());
    }
}

TEST_F(AmountPopupTest, SellsAfterOneMoreQuestion) {
    Open(5);
    Press(popup, "Window/Buttons/Yes");
    EXPECT_FALSE(dialogs->FindChild("Questions/SmallQuestion")->IsActive()) << "there is nothing to sell";
    Slide(0.6f);
    Press(popup, "Window/Buttons/Yes");
    Press(dialogs, "Questions/SmallQuestion/Window/Buttons/No");
    EXPECT_EQ(Shown(), "x3 for 120") << "he thinks it over";
    Press(popup, "Window/Buttons/Yes");
    Press(dialogs, "Questions/SmallQuestion/Window/Buttons/Yes");
    EXPECT_EQ(sold, 3);
    Press(dialogs, "Questions/SmallNotice/Window/Buttons/Yes");
    EXPECT_TRUE(sale->Result());
    EXPECT_FALSE(popup->IsActive());

    refusal = Engine::MakeError("NOT_ENOUGH");
    Open(5);
    Slide(1);
    Press(popup, "Window/Buttons/Yes");
    Press(dialogs, "Questions/SmallQuestion/Window/Buttons/Yes");
    EXPECT_EQ(sale->Error(), refusal);
    EXPECT_FALSE(popup->IsActive());
    EXPECT_EQ(executor.Count(), 1);
}

}  // namespace
