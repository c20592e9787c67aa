#include "battle/view/information/SkillTranslation.h"

#include <gtest/gtest.h>

namespace {

TEST(SkillTranslation, PutsNumbersIntoTexts) {
    struct {
        const char *text, *told;
    } const cases[] = {
        {"", ""},
        {"Deals $ATK damage.", "Deals 1000 damage."},
        {"$ARM:0.5 and $HEAL:2, $BK", "600 and 1800, 750"},
        {"$ATK:.5", "500"},
        {"$ATK:5.", "5000."},
        {"$ATK: none", "1000 none"},
        {"$MAG:2 for 5 $", "Error for 5 $"},
    };
    for (const auto& each : cases) EXPECT_EQ(SkillTranslation::Replace(each.text, 1000, false), each.told);
    EXPECT_EQ(SkillTranslation::Replace("$ARM:1.5", 333, false), "599");
    EXPECT_EQ(SkillTranslation::Replace("Deal $ATK damage", 1234, true), "Deal <color=#dc5236>1234</color> damage");
}

}  // namespace
