#include "quest/run/EnterQuestArgs.h"

#include "data/player/LevelSelectInfo.h"

namespace Tavrin::Omber::Quest {

using BattleModel::BattleHeroData;
using BattleModel::StoneType;

namespace {

// The places of a team: a battler for each colour, then the assistants.
constexpr StoneType kColours[] = {StoneType::Gold, StoneType::Black, StoneType::White, StoneType::None,
                                  StoneType::None};
constexpr std::size_t kBattlers = 3;

BattleHeroData InBattle(const HeroForInspect& member, StoneType colour, const GameData& tables) {
    const HeroEntity& hero = *member.Hero;
    if (hero.IsEmpty()) return {BattleHeroData::NOBODY, 1, 1, 1, 1, StoneType::None};
    const HeroData& design = tables.Heroes.At(hero.HeroId);
    return {design.AssetId(hero.Rank, member.UsingSkillSetId),
            design.GetHeroAtk(hero),
            design.GetHeroHp(hero),
            design.GetHeroArmor(hero),
            design.GetHeroRevive(hero),
            colour};
}

}  // namespace

EnterQuestArgs::EnterQuestArgs(const GameplayArgs& args, int playerLevel, int questClearCount, const GameData& tables)
    : QuestInfo(args.LevelInfo),
      SceneId(args.Quest->SceneId),
      PlayerLevel(playerLevel),
      QuestClearCount(questClearCount) {
    for (std::size_t i = 0; i < std::size(kColours); ++i) {
        const bool isThere = i < args.Team.size() && args.Team[i];
        auto& side = i < kBattlers ? BattleTeamData.Battlers : BattleTeamData.Assistants;
        side.push_back(InBattle(isThere ? *args.Team[i] : HeroForInspect(), kColours[i], tables));
    }
    for (const DropItemChest& chest : args.DropItemChests) {
        DropItemList.push_back({static_cast<int>(DropItemList.size()), chest.Type(),
                                tables.Items.At(chest.ItemId).IconKey, chest.ItemCount});
    }
}

}  // namespace Tavrin::Omber::Quest
