#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "data/player/HeroEntity.h"
#include "engine/ui/Image.h"
#include "ui/common/ICustomButton.h"
#include "ui/shell/HeroSelectionScroll.h"
#include "ui/shell/ItemPopup.h"
#include "ui/shell/ShowHeroCard.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using BattleModel::StoneType;
using Engine::SceneObject;

// The card that all pages have.
struct HeroCardTest : PageTest {
    SceneObject* const object = &stage.Make("pages/parts/hero");
    ShowHeroCard* const card = object->Get<ShowHeroCard>();
    Dunmore::IAssetSession* const assets = &stage.Services().assets;

    // Which of its parts are seen.
    std::string Seen() const {
        std::string seen;
        for (const char* part : {"Hero", "Missing", "Empty", "Keepsakes", "Keepsakes/Bar", "Call", "Used"}) {
            if (object->FindChild(part)->IsActive()) seen += std::string(part) + " ";
        }
        return seen;
    }
    std::string Text(const char* label) const { return PageTest::Text(*object, label); }
};

TEST_F(HeroCardTest, ShowsWhomThePlayerHasOrCouldHave) {
    HeroViewData hero{.CardKey = "h0007s3", .TotemMidKey = "h0007_M", .SoulStoneRequiredToSummon = 40};
    const struct {
        bool isHis;
        int keepsakes;
        const char *seen, *whileTradingIn, *count;
    } cases[] = {
        {true, 12, "Hero ", "Hero Keepsakes ", "12"},
        {false, 0, "Missing ", "Missing ", "0/40"},
        {false, 39, "Missing Keepsakes Keepsakes/Bar ", "Missing ", "39/40"},
        {false, 40, "Missing Call ", "Missing ", "40/40"},
    };
    for (const auto& [isHis, keepsakes, seen, whileTradingIn, count] : cases) {
        hero.Summoned = isHis;
        hero.SoulStoneCount = keepsakes;
        card->DisplayHero(*assets, hero);
        EXPECT_EQ(Seen(), seen);
        EXPECT_EQ(Text("Keepsakes/Count"), count);
        card->SetDisenchantingMode(true);
        EXPECT_EQ(Seen(), whileTradingIn);
        card->SetDisenchantingMode(false);
    }
    card->SetToEmptyCard();
    EXPECT_EQ(Seen(), "Empty ");
}

TEST_F(HeroCardTest, ACardIsUsedAgain) {
    HeroViewData latch{.Summoned = true,
                       .Type = StoneType::Black,
                       .Level = 16,
                       .Rank = 4,
                       .CardKey = "h0002s4",
                       .TotemMidKey = "h0002_M",
                       .OwnerPlayerName = "Wren"};
    card->DisplayHero(*assets, latch);
    card->MarkUsingStatus(true);
    card->SetOwnerNameVisibility(true);
    app.Frames(3);
    const auto& face = *object->FindChild("Hero/Window/Face")->Get<Engine::Image>();
    const auto& owner = *object->FindChild("Hero/Owner")->Get<Engine::Label>();
    EXPECT_TRUE(face.IsEnabled() && face.Sprite());
    EXPECT_TRUE(object->FindChild("Hero/Rank4")->IsActive());
    EXPECT_FALSE(object->FindChild("Hero/Rank3")->IsActive());
    EXPECT_TRUE(owner.IsEnabled());
    EXPECT_FALSE(owner.Settings().rich) << "he may call himself what he likes";

    int clicks = 0;
    card->PointerButton().OnClickEvent().Connect([&] { ++clicks; });
    card->PointerButton().OnClickEvent().Raise();
    card->Reset();
    card->PointerButton().OnClickEvent().Raise();
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(face.Sprite());
    EXPECT_FALSE(owner.IsEnabled());

    latch.OwnerPlayerName.clear();
    card->DisplayHero(*assets, latch);
    EXPECT_EQ(Seen(), "Hero ") << "nobody has taken him yet";
    card->SetOwnerNameVisibility(true);
    EXPECT_FALSE(owner.IsEnabled()) << "he is the player's own";
}

TEST_F(HeroCardTest, ARowIsFilledUpAndShowsWhomItIsAskedFor) {
    auto& row = *stage.Make("pages/parts/hero_row").Get<HeroSelectionScroll>();
    const HeroViewData hero{
        .Summoned = true, .CardKey = "h0001s3", .TotemMidKey = "h0001_M", .OwnerPlayerName = "Wren"};
    const auto cards = [&] {
        std::string kinds;
        for (int i = 0; const auto* card = row.GetHeroCardRectTransform(i); ++i) {
            const bool isUsed = card->Object().FindChild("Used")->IsActive();
            kinds += card->Object().FindChild("Empty")->IsActive() ? '-' : isUsed ? 'X' : 'O';
        }
        return kinds;
    };
    std::vector<int> clicked;
    row.OnClickCard.Connect([&](int index) { clicked.push_back(index); });
    row.DisplayCards({hero, std::nullopt, hero});
    row.MarkUsing({2, 9});
    EXPECT_EQ(cards(), "O-X--");
    app.Frames(2);
    for (const int i : {0, 1, 2}) row.GetHeroCardRectTransform(i)->Get<ICustomButton>()->OnClickEvent().Raise();
    EXPECT_EQ(clicked, (std::vector{0, 2}));

    row.DisplayCards(std::vector<std::optional<HeroViewData>>(12, hero));
    row.UpdateCard(12, hero, true);
    EXPECT_EQ(cards(), "OOOOOOOOOOOO");
    const auto left = [&](int i) { return row.GetHeroCardRectTransform(i)->WorldCorners()[0].x; };
    app.Frames(2);
    const float first = left(0), fifth = left(4);
    const auto isAt = [&](int i, float x) { return std::abs(left(i) - x) < 90; };
    row.MakeCardVisible(11);
    EXPECT_TRUE(isAt(11, fifth));
    row.MakeCardVisible(9);
    EXPECT_TRUE(isAt(11, fifth)) << "it was seen already";
    row.MakeCardVisible(2);
    EXPECT_TRUE(isAt(2, first));
    row.DisplayLock();
    row.Clear();
    EXPECT_EQ(cards(), "");
}

TEST(HeroViewData, ComesFromTheTables) {
    HeroTable heroes;
    heroes.Add("18", {.Id = "18",
                      .Model = "h0002",
                      .InitRank = 1,
                      .Skills = {{"s", "h0002s3"}, {"coat", "h0002s5_a1"}},
                      .DefaultSkillForRank = {{3, "s"}}});
    heroes.Add("0", {.Id = "0", .Empty = true});
    const auto cardOf = [&](const char* id, const char* skillSet) {
        const auto data = HeroViewData::FromHeroEntity(heroes, HeroEntity(id, 7, 0, 3, 0), skillSet);
        return data ? data->CardKey : "none";
    };
    EXPECT_EQ(cardOf("18", ""), "h0002s3");
    EXPECT_EQ(cardOf("18", "coat"), "h0002s5");
    EXPECT_EQ(cardOf("18", "gone"), "h0002s3") << "saved before the tables lost it";
    for (const char* nobody : {"", "0", "404"}) EXPECT_EQ(cardOf(nobody, ""), "none") << nobody;
    EXPECT_FALSE(HeroViewData::FromHeroRow(heroes.At("18"), 3, 40).Summoned);
}

using ItemPopupTest = PageTest;

TEST_F(ItemPopupTest, IsThereUntilItIsClosed) {
    auto& popup = *stage.Make("pages/dialogs/item").Get<ItemPopup>();
    for (const bool byKey : {true, false}) {
        stage.Work.Add(popup.Show("Item/item_name_108", "Item/item_description_108", "candle", 9));
        Run();
        EXPECT_TRUE(popup.Object().IsActive());
        EXPECT_TRUE(popup.Object().FindChild("Window/Icon")->Get<Engine::Image>()->Sprite());
        EXPECT_FALSE(popup.Object().FindChild("Window/Stars/1")->IsActive()) << "there is no rank 9";
        byKey ? app.Press(Engine::InputKey::Back) : popup.Close();
        Run();
        EXPECT_FALSE(popup.Object().IsActive());
        EXPECT_EQ(stage.Work.Count(), 1);
    }
}

}  // namespace
