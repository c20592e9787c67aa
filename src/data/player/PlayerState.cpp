#include "data/player/PlayerState.h"

namespace Tavrin::Omber {

void PlayerState::Fields(Engine::FieldVisitor& v) {
    v("oid", ObjectId);
    v("name", Username);
    v("level", Level);
    v("exp", Exp);
    v("prestige", Prestige);
    v("soul", Soul);
    v("gem", Gem);
    v("systemGem", SystemGem);
    v("purchasedGem", PurchasedGem);
    v("ring", Ring);
    v("coin", Coin);
    v("medal", Medal);
    v("items", OwnedItems);
    v("heroes", MyHeroes);
    v("quests", MyQuests);
    v("questRecord", QuestRecord);
    v("role", Role);
    v("hasCheat", HasCheat);
    v("tutorialFlags", TutorialFlags);
    v("parties", Parties);
    v("guildId", GuildId);
    v("avatarId", AvatarId);
    v("avatarIds", AvatarIds);
    v("purchaseStats", PurchaseStats);
}

}  // namespace Tavrin::Omber
