#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/player/HeroEntity.h"
#include "data/player/ItemEntity.h"
#include "data/player/Party.h"
#include "data/player/PurchaseStats.h"
#include "data/player/QuestEntity.h"

namespace Tavrin::Omber {

// The player's record, as the server sends it at login.
struct PlayerState {
    std::string ObjectId;
    std::string Username;
    int Level = 1;
    int Exp = 0;
    int Prestige = 0;
    int Soul = 0;
    int Gem = 0;  // SystemGem and PurchasedGem together
    int SystemGem = 0;
    int PurchasedGem = 0;
    int Ring = 0;
    int Coin = 0;
    int Medal = 0;
    ItemPack OwnedItems;
    HeroPack MyHeroes;
    QuestLog MyQuests;
    Omber::QuestRecord QuestRecord;
    int Role = 0;  // other than 0: may enter every quest
    bool HasCheat = false;
    std::vector<std::string> TutorialFlags;
    std::vector<Party> Parties;
    std::optional<std::string> GuildId;
    std::string AvatarId;
    std::vector<std::string> AvatarIds;
    Omber::PurchaseStats PurchaseStats;

    void Fields(Engine::FieldVisitor& v);
};

}  // namespace Tavrin::Omber
