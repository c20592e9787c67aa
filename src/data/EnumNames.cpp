// The names of all enumerations that answers and tables hold.

#include "data/backend/EventData.h"
#include "data/backend/StoreAnswers.h"
#include "data/design/Enums.h"
#include "data/player/GraphicsQuality.h"
#include "data/player/QuestInfo.h"
#include "data/player/QuestResults.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;

template <class E>
constexpr EnumName Row(E value, std::string_view name) {
    return {static_cast<std::int64_t>(value), name};
}

}  // namespace

#define NAMES(Enum, ...)                                                  \
    const EnumTable& NamesOf(Enum) {                                      \
        using enum Enum;                                                  \
        static constexpr EnumName names[] = {__VA_ARGS__};                \
        static constexpr EnumTable table{#Enum, EnumForm::Number, names}; \
        return table;                                                     \
    }
#define N(name) Row(name, #name)

NAMES(ChapterCategory, N(Main), N(Region), N(Tutorial), N(Challenge), N(Event), N(Test), N(All))
NAMES(DisplayItemType, N(FullItem), N(NoneItem), N(FirstItem))
NAMES(GashaponPackType, N(Normal), N(Event))
NAMES(GraphicsQuality, N(Low), N(Mid), N(High))
NAMES(ItemCategory, N(None), N(Mineral), N(Soul), N(Coin), N(PlayerExp), N(HeroSkill), N(WildcardMineral), N(Avatar),
      N(Gem), N(Treasure))
NAMES(LeaveQuestResult, N(QuestSuccess), N(QuestFail), N(QuestQuit), N(QuestError), N(None))
NAMES(QuestDropRule, N(FirstThenRepeat), N(DailyOnce))
NAMES(QuestSubTitle, N(Story), N(Battle), N(Challenge), N(Activity))
NAMES(StoreCurrency, N(Coin), N(Ring), N(Gem), N(Soul))
NAMES(TeamLimitRuleType, N(None), N(Any), N(Hero), N(Guest), N(HeroLevel), N(HeroRank), N(HeroRankLevel))

namespace Backend {

NAMES(BannerAction, N(Chapter), N(Gashapon), N(GemStore), N(Store), N(WWW), N(Display))
NAMES(GashaponEffect, N(AddItem), N(NewHero), N(UpgradeHero))

}  // namespace Backend
}  // namespace Tavrin::Omber
