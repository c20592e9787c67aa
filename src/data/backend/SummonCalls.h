/*
 * Pairs the summon requests with their answers: the packs on offer, a roll from one of them, and
 * the tutorial's summon. A roll names a pack by its id and gets back the outcomes, the entities
 * that changed and the new gem totals. The tutorial's answer extends that of a roll, so code that
 * takes a RollGashaponResult can handle both.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/PlayerTotals.h"
#include "data/player/GashaponPackInfo.h"
#include "data/player/HeroEntity.h"
#include "data/player/Party.h"

namespace Tavrin::Omber::Backend {

struct GetGashaponPacksResult {
    std::vector<GashaponPackInfo> GashaponPacks;

    void Fields(Engine::FieldVisitor& v) { v("gashaponPacks", GashaponPacks); }
};

struct GetGashaponPacks {
    // The two flags are bits joined into one value. There are no parameters, hence no Fields.
    static constexpr Route<GetGashaponPacksResult> route = {"/p/store/gashapons", kUnhurried | kWithoutRevision};
};

enum class GashaponEffect : std::int32_t { AddItem = 0, NewHero = 1, UpgradeHero = 2 };
const Engine::EnumTable& NamesOf(GashaponEffect);

struct GashaponOutcome {
    GashaponEffect Effect = GashaponEffect::AddItem;
    std::string ItemId;
    int ItemCount = 0;
    std::string HeroId;
    // Belongs to HeroId, as ItemCount belongs to ItemId. Both numbers are 0 until set, so a 0 in
    // one of them may just mean that the outcome is of the other kind.
    int HeroRank = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("effect", Effect);
        v("itemId", ItemId);
        v("itemCount", ItemCount);
        v("heroId", HeroId);
        v("heroRank", HeroRank);
    }
};

struct RollGashaponResult : GemTotals {
    // Tells what was drawn, while the lists below tell what the player's things look like
    // afterwards. To bring the player's data up to date, take the lists and don't add the outcomes
    // on top, or the gains count twice.
    std::vector<GashaponOutcome> Outcomes;
    // Those that the roll has changed, as they are after it.
    std::optional<std::vector<std::shared_ptr<const HeroEntity>>> Heroes;
    std::optional<std::vector<ItemEntity>> Items;
    std::optional<std::vector<Party>> Parties;
    std::optional<std::vector<std::string>> AvatarIds;
    bool IsReachMaxLimit = false;

    void Fields(Engine::FieldVisitor& v) {
        v("gashaponOutcomes", Outcomes);
        // The keys here and on the next line begin with "updated", unlike the members' names.
        v("updatedHeroes", Heroes);
        v("updatedItems", Items);
        GemTotals::Fields(v);
        v("parties", Parties);
        v("avatarIds", AvatarIds);
        v("isReachMaxLimit", IsReachMaxLimit);
    }
};

struct RollGashapon {
    static constexpr Route<RollGashaponResult> route = {"/p/store/roll"};
    std::string packId;
    bool isBigPack = false;  // ten at once
    std::string requestId = {};
    void Fields(Engine::FieldVisitor& v) {
        v("packId", packId);
        v("isBigPack", isBigPack);
        v("requestId", requestId);
    }
};

struct TutorialSummonResult : RollGashaponResult {
    std::optional<std::vector<std::string>> TutorialFlags;

    void Fields(Engine::FieldVisitor& v) {
        RollGashaponResult::Fields(v);
        v("tutorialFlags", TutorialFlags);
    }
};

struct TutorialSummon {
    static constexpr Route<TutorialSummonResult> route = {"/p/tutorial/summon"};
    // Empty, as the path alone says what is wanted.
    void Fields(Engine::FieldVisitor&) {}
};

}  // namespace Tavrin::Omber::Backend
