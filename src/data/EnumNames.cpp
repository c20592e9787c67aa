// The names of all enumerations that answers and tables hold.

#include "engine/data/EnumNames.h"
#include "data/backend/EventData.h"
#include "data/backend/SummonCalls.h"
#include "data/design/Enums.h"
#include "data/player/GraphicsQuality.h"
#include "data/player/QuestInfo.h"
#include "data/player/QuestResults.h"
#include "data/player/StoreEntity.h"

namespace Tavrin::Omber {

using namespace Engine;

// A macro cannot see the members of an enumeration, so the names are written out here a second
// time. Whoever adds, renames or removes a member must change its line as well.
ENUM_NAMES(ChapterCategory, Number, Main, Region, Tutorial, Challenge, Event, Test, All)
ENUM_NAMES(DisplayItemType, Number, FullItem, NoneItem, FirstItem)
ENUM_NAMES(GashaponPackType, Number, Normal, Event)
ENUM_NAMES(GraphicsQuality, Number, Low, Mid, High)
ENUM_NAMES(ItemCategory, Number, None, Mineral, Soul, Coin, PlayerExp, HeroSkill, WildcardMineral, Avatar, Gem,
           Treasure)
ENUM_NAMES(LeaveQuestResult, Number, QuestSuccess, QuestFail, QuestQuit, QuestError, None)
ENUM_NAMES(QuestDropRule, Number, FirstThenRepeat, DailyOnce)
ENUM_NAMES(QuestSubTitle, Number, Story, Battle, Challenge, Activity)
ENUM_NAMES(StoreCurrency, Number, Coin, Ring, Gem, Soul)
ENUM_NAMES(TeamLimitRuleType, Number, None, Any, Hero, Guest, HeroLevel, HeroRank, HeroRankLevel)

namespace Backend {

// BannerAction and its NamesOf are declared in Backend, so its line stands in that namespace too.
// The six names follow the members in order, from Chapter at 0 to Display at 5.
ENUM_NAMES(BannerAction, Number, Chapter, Gashapon, GemStore, Store, WWW, Display)
ENUM_NAMES(GashaponEffect, Number, AddItem, NewHero, UpgradeHero)

}  // namespace Backend
}  // namespace Tavrin::Omber
