#pragma once

#include <functional>

#include "data/design/DesignRecords.h"
#include "engine/data/OrderedMap.h"
#include "guild/model/GuildCache.h"
#include "guild/model/IGuildModel.h"
#include "guild/model/IGuildOperation.h"

namespace Tavrin::Omber::GUI {
class IWarningView;
}

namespace Tavrin::Omber::GUI::Guild {

struct GuildModelParams;

// The guild's rules, and its lists: from the cache if they have just come with something else, or from the server. A
// missing answer is asked for again; other failures come as ones that were shown.
namespace GuildUtility {

template <class T>
using Answer = Tessel::MonadPtr<T>;
using Model = std::shared_ptr<IGuildModel>;
using Cache = std::shared_ptr<GuildCache>;
using PrestigeLevels = Engine::OrderedMap<int, PrestigeLevelData>;
using GuildLevels = Engine::OrderedMap<int, GuildLevelData>;

// The code of the player's language, "ja_JP".
std::string Locale();

int GetPrestigeLevel(const PrestigeLevels& table, int prestige);
// At the top, what the top has needed.
int GetNextLevelNeededPrestige(const PrestigeLevels& table, int prestigeLevel);
int GetLimitedMissionTimes(int prestigeLevel, int guildLevel);
int GetMaxGuildLevel(const GuildLevels& table);

// From which level of the guild on something lies on this shelf.
int GetItemAvailableLevel(int shelfNo);
bool IsFreeItem(const GuildItemData& item);
bool IsItemPurchasable(const GuildItemData& item);
bool CheckFreeItemInStock(const GuildStoreData& store);
Answer<bool> CheckAvailableFreeItemInStock(const Model& model);
Answer<bool> CheckGuildUpgradable(const Model& model);

Answer<GuildStatusData> GetGuildStatusData(const Model& model);
Answer<bool> CheckAttendance(const Model& model);
Answer<bool> CheckAttendance(const Model& model, IWarningView& warningView);
// Whether something waits in the guild; the strategy asks anew at each call.
Answer<bool> CheckMetagameTipStatus(const Model& model);
std::function<Answer<bool>()> CreateTipStrategy(const GuildModelParams& guild);
// Fails when the server knows better whether the player has a guild: ALREADY_HAVE_GUILD, DO_NOT_HAVE_GUILD.
Answer<bool> CheckGuildStatus(bool isInGuild, const Model& model, IWarningView& warningView);
Answer<bool> CheckGuildStatus(const Model& model, IWarningView& warningView);
// The player's own; DO_NOT_HAVE_GUILD when he has just been removed.
Answer<GuildPosition> GetOwnPosition(const Model& model, IWarningView& warningView);

Answer<GuildData> GetGuildData(const Cache& cache, const Model& model, IWarningView& warningView);
Answer<int> GetGuildCount(const Cache& cache, const Model& model, IWarningView& warningView);
Answer<std::vector<GuildInfoData>> GetGuilds(int startIndex, int count, const Cache& cache, const Model& model,
                                             IWarningView& warningView);
Answer<int> GetApplicantCount(const Cache& cache, const Model& model, IWarningView& warningView);
Answer<std::vector<GuildApplicantData>> GetApplicants(int startIndex, int count, const Cache& cache, const Model& model,
                                                      IWarningView& warningView);
Answer<std::vector<GuildMemberData>> GetMembers(int startIndex, int count, const Cache& cache, const Model& model,
                                                IWarningView& warningView);

// Then only the guilds that he can choose from are in the cache.
Answer<Tessel::None> LeaveGuild(const Cache& cache, const std::shared_ptr<IGuildOperation>& operation,
                                IWarningView& warningView);

}  // namespace GuildUtility

// Who may do what to whom.
namespace GuildPermission {

bool CheckKickGuildMemberPermission(int playerPosition, int targetMemberPosition);
bool CheckAssignPositionToGuildMemberPermission(int playerPosition, int targetMemberPosition);

}  // namespace GuildPermission
}  // namespace Tavrin::Omber::GUI::Guild
