#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "metagame/heroes/ItemSelectPresenter.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/CommonDialogs.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;

struct ThingsTest : PageTest {
    SceneObject& page = stage.Make("pages/heroes");
    ItemSelectPanel& panel = Part<ItemSelectPanel>(page, "Page/Things");
    SceneObject& dialogs = stage.Services().dialogs->Object();
    ItemSelectPresenter presenter{panel, stage.Services()};
    Tessel::MonadPtr<Gyre::Block> visit =
        Tessel::Monad::Do<Gyre::Block>([this](Tessel::IReturn<Gyre::Block>& ret) { return presenter.Run("", ret); });

    ThingsTest() {
        page.SetActive(true);
        stage.Work.Add(visit->Do());
        Run(30);
    }
    std::vector<const SceneObject*> Cards() const {
        std::vector<const SceneObject*> cards;
        for (const SceneObject* card : page.FindChild("Page/Things/Cards/Tray/View/Content")->Children()) {
            if (card->IsActive()) cards.push_back(card);
        }
        return cards;
    }
    void Touch(std::size_t index) {
        Cards()[index]->Get<Engine::Button>()->Click();
        Run();
    }
};

TEST_F(ThingsTest, AreListedWithoutKeepsakes) {
    const auto cards = Cards();
    ASSERT_EQ(cards.size(), 14u);
    EXPECT_EQ(Text(*cards[0], "Count"), "x40") << "candles are the first";
    EXPECT_TRUE(cards[0]->FindChild("Icon")->Get<Engine::Image>()->Sprite());
    Touch(1);
    const SceneObject& popup = *page.FindChild("Popups/Item");
    EXPECT_TRUE(popup.IsActive());
    EXPECT_EQ(Text(popup, "Window/Ribbon/Label"), "Red Thread");
    PressBack();
    EXPECT_FALSE(popup.IsActive());
}

TEST_F(ThingsTest, AreSoldAllButWhatIsKept) {
    Press(page, "Page/Things/Side/Sell");
    EXPECT_TRUE(Cards()[5]->FindChild("Coin")->IsActive());
    Touch(5);
    const SceneObject& popup = *page.FindChild("Popups/Sell");
    Part<Engine::Slider>(popup, "Window/Slider").SetValue(1);
    EXPECT_EQ(Text(popup, "Window/Exchange/Gain"), "40") << "two loaves";
    answers["/p/item/sell"] = R"({"coin": 48290, "items": {"113": {"count": 0}}})";
    Press(popup, "Window/Buttons/Yes");
    Press(dialogs, "Questions/SmallQuestion/Window/Buttons/Yes");
    Run(10);
    Press(dialogs, "Questions/SmallNotice/Window/Buttons/Yes");
    EXPECT_EQ(stage.Services().user.Player().Coin(), 48290);
    EXPECT_EQ(Cards().size(), 13u);
    EXPECT_EQ(Text(*Cards()[0], "Count"), "x40") << "what stays doesn't go meanwhile";

    const auto& sell = Part<Engine::Button>(page, "Page/Things/Side/Sell");
    panel.UpdateItemSelectPanel({});
    EXPECT_TRUE(sell.IsInteractable()) << "there is no way out of selling";
    Press(page, "Page/Things/Side/Sell");
    EXPECT_FALSE(sell.IsInteractable()) << "empty pockets can be sold";
}

TEST_F(ThingsTest, ACardCountsToAThousandAndShowsNothingAlone) {
    HeroItemView& card = *stage.Make("pages/heroes/item_card").Get<HeroItemView>();
    const auto show = [&](int count, int rank, const char* icon) {
        card.SetItemQuantity(count);
        card.SetItemRank(rank);
        stage.Work.Add(card.LoadItemSprite(icon, stage.Services().assets));
        const std::string before = Text(card.Object(), "Count");
        Run(10);
        int stars = 0;
        for (const SceneObject* star : card.Object().FindChild("Stars")->Children()) stars += star->IsActive();
        return before + "/" + Text(card.Object(), "Count") + "/" + std::to_string(stars);
    };
    EXPECT_EQ(show(999, 5, "honey"), "/x999/5") << "the number waits for the picture";
    EXPECT_EQ(show(1000, 6, "honey"), "999+/999+/0");
    EXPECT_EQ(show(2, 1, "thread"), "/x2/1");
    EXPECT_EQ(show(2, 0, "no such thing"), "//0");
}

}  // namespace
