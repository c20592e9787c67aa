#include "ui/shell/AmountPopup.h"

#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/ui/Slider.h"
#include "net/http/RequestError.h"
#include "ui/shell/CommonDialogs.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;

// Things are sold for 40 each.
struct AmountPopupTest : PageTest {
    SceneObject* const popup = &stage.Make("pages/dialogs/sell");
    SceneObject* const dialogs = &stage.Services().dialogs->Object();
    Engine::ErrorPtr refusal;
    int sold = 0, asked = 0;
    Tessel::MonadPtr<bool> sale;

    void Open(int owned) {
        sale = popup->Get<AmountPopup>()->Run(
            {"Item/item_name_109", Omber::BrenvaleAssetType::ItemIconMid, "thread_M", owned, 40}, [this](int amount) {
                ++asked;
                if (refusal) return Tessel::Monad::Failed<Tessel::None>(refusal);
                sold += amount;
                return Tessel::Monad::NoneMonad();
            });
        stage.Work.Add(sale->Do());
        Run();
    }
    void Press(SceneObject* on, const char* button) { PageTest::Press(*on, button); }
    void Slide(float share) { popup->FindChild("Window/Slider")->Get<Engine::Slider>()->SetValue(share); }
    std::string Shown() const {
        return Text(*popup, "Window/Exchange/Amount") + " for " + Text(*popup, "Window/Exchange/Gain");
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
        PressBack();
        EXPECT_FALSE(popup->IsActive());
        EXPECT_FALSE(sale->Result() || sale->Error());
    }
}

TEST_F(AmountPopupTest, AllIsAllHoweverManyThereAre) {
    Open(2147483647);
    Slide(1);
    Press(popup, "Window/More");
    EXPECT_EQ(Shown(), "x2147483647 for 85899345880");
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
    PressBack();
    EXPECT_EQ(sale->Error(), refusal) << "he was told";
    EXPECT_FALSE(popup->IsActive());
    EXPECT_EQ(stage.Work.Count(), 1);
}

TEST_F(AmountPopupTest, ALostAnswerIsAskedForAgain) {
    refusal = std::make_shared<Net::RequestException>(Net::RequestError::NetworkError());
    Open(5);
    Slide(0.6f);
    Press(popup, "Window/Buttons/Yes");
    Press(dialogs, "Questions/SmallQuestion/Window/Buttons/Yes");
    EXPECT_EQ(asked, 1);
    refusal = nullptr;
    PressBack();  // closes the warning
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(sold, 3) << "what he chose";
    Press(dialogs, "Questions/SmallNotice/Window/Buttons/Yes");
    EXPECT_TRUE(sale->Result());
}

}  // namespace
