#include "data/design/HeroData.h"

#include <cmath>

#include "data/design/AssetNameRule.h"
#include "data/player/HeroEntity.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/math/Vector.h"

namespace Tavrin::Omber {
namespace {

// Each level adds 6 %. Reckoned in double precision from the 32-bit number.
constexpr double kGrowth = 1.06f;
constexpr int kAtkForSubrank = 50, kHpForSubrank = 300;
constexpr int kLastEnteredRank = 4, kLastSubrank = 20;

using NameOfRank = std::string (*)(std::string_view modelId, int rank);
using NameOfAsset = std::string (*)(std::string_view assetId);

std::string Name(const HeroData& hero, int rank, NameOfRank name) { return hero.Empty ? "" : name(hero.Model, rank); }

std::string Name(const HeroData& hero, int rank, std::string_view skillSetId, NameOfRank name, NameOfAsset ofSkillSet) {
    if (hero.Empty || skillSetId.empty()) return Name(hero, rank, name);
    return ofSkillSet(hero.Skills.At(skillSetId));
}

}  // namespace

void HeroData::AddRankData(int rank, int subrank, RankData data) {
    Ranks.try_emplace(rank).first->second.Add(subrank, std::move(data));
}

std::string HeroData::AssetId(int rank) const { return AssetNameRule::ModelIdToAssetId(Model, rank); }
std::string HeroData::AssetId(int rank, std::string_view skillSetId) const {
    return skillSetId.empty() ? AssetId(rank) : Skills.At(skillSetId);
}

std::string HeroData::GetFigureSpriteNameWithRank(int rank) const {
    return Omber::Name(*this, rank, AssetNameRule::AssetIdToFigureSpriteName);
}
std::string HeroData::GetFigureMidNameWithRank(int rank) const {
    return Omber::Name(*this, rank, AssetNameRule::AssetIdToFigureMidName);
}
std::string HeroData::GetUIOffsetNameWithRank(int rank) const {
    return Omber::Name(*this, rank, AssetNameRule::AssetIdToUIOffsetName);
}
std::string HeroData::GetSDImageNameWithRank(int rank) const {
    return Omber::Name(*this, rank, AssetNameRule::AssetIdToSDImageName);
}
std::string HeroData::GetFigureSpriteNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const {
    return Omber::Name(*this, rank, skillSetId, AssetNameRule::AssetIdToFigureSpriteName,
                       AssetNameRule::AssetIdToFigureSpriteName);
}
std::string HeroData::GetFigureMidNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const {
    return Omber::Name(*this, rank, skillSetId, AssetNameRule::AssetIdToFigureMidName,
                       AssetNameRule::AssetIdToFigureMidName);
}
std::string HeroData::GetUIOffsetNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const {
    return Omber::Name(*this, rank, skillSetId, AssetNameRule::AssetIdToUIOffsetName,
                       AssetNameRule::AssetIdToUIOffsetName);
}
std::string HeroData::GetSDImageNameWithRankAndSkillSet(int rank, std::string_view skillSetId) const {
    return Omber::Name(*this, rank, skillSetId, AssetNameRule::AssetIdToSDImageName,
                       AssetNameRule::AssetIdToSDImageName);
}
std::string HeroData::GetDefaultFigureSpriteName() const {
    return AssetNameRule::AssetIdToFigureSpriteName(Model, InitRank);
}
std::string HeroData::GetDefaultFigureMidName() const { return AssetNameRule::AssetIdToFigureMidName(Model, InitRank); }
std::string HeroData::GetDefaultUIOffsetName() const { return AssetNameRule::AssetIdToUIOffsetName(Model, InitRank); }
std::string HeroData::GetDefaultSDImageNameWithRank() const {
    return AssetNameRule::AssetIdToSDImageName(Model, InitRank);
}

int HeroData::Grown(int LevelData::* start, int level, int rank, int subrank, int bonus) const {
    try {
        const int grown = Engine::ToInt(Levels.At(1).*start * std::pow(kGrowth, level - 1.0));
        const float modifier = Ranks.At(rank).At(0).AttrModifier;
        const double sum = static_cast<double>(Engine::ToInt(static_cast<float>(grown) * modifier)) +
                           static_cast<double>(subrank) * bonus;
        return Engine::ToInt(sum);
    } catch (const Engine::Exception& missing) {
        Engine::Log::Warning(missing.what());
        return 0;
    }
}

int HeroData::GetHeroAtk(int level, int rank, int subrank) const {
    return Grown(&LevelData::Atk, level, rank, subrank, kAtkForSubrank);
}
int HeroData::GetHeroAtk(const HeroEntity& hero) const { return GetHeroAtk(hero.Level, hero.Rank, hero.Subrank); }
int HeroData::GetHeroHp(int level, int rank, int subrank) const {
    return Grown(&LevelData::Hp, level, rank, subrank, kHpForSubrank);
}
int HeroData::GetHeroHp(const HeroEntity& hero) const { return GetHeroHp(hero.Level, hero.Rank, hero.Subrank); }
int HeroData::GetHeroArmor(int level, int rank, int subrank) const { return GetHeroHp(level, rank, subrank); }
int HeroData::GetHeroArmor(const HeroEntity& hero) const { return GetHeroHp(hero); }

int HeroData::GetHeroRevive(int rank, int subrank) const {
    try {
        return Ranks.At(rank).At(subrank).Revive;
    } catch (const Engine::Exception& missing) {
        Engine::Log::Warning(missing.what());
        return 0;
    }
}
int HeroData::GetHeroRevive(const HeroEntity& hero) const { return GetHeroRevive(hero.Rank, hero.Subrank); }

const HeroData::RankData* HeroData::NextStep(const HeroEntity& hero) const {
    if (hero.Rank <= kLastEnteredRank) return &Ranks.At(hero.Rank + 1).At(0);
    if (hero.Subrank >= kLastSubrank) return nullptr;
    return &Ranks.At(hero.Rank).At(hero.Subrank + 1);
}

int HeroData::GetCoinsForNextRank(const HeroEntity& hero) const {
    const RankData* step = NextStep(hero);
    return step ? step->Coin : 0;
}

const Engine::OrderedMap<std::string, int>& HeroData::GetItemsForNextRank(const HeroEntity& hero) const {
    static const Engine::OrderedMap<std::string, int> kNothing;
    const RankData* step = NextStep(hero);
    return step ? step->RankUpItems : kNothing;
}

const std::array<bool, 4>& HeroData::GetRankUpSkillTips(const HeroEntity& hero) const {
    return Ranks.At(hero.Rank).At(hero.Subrank).SkillTips;
}

}  // namespace Tavrin::Omber
