#include "guild/common/GuildUtility.h"

#include "engine/text/Localization.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/Sentinel.h"
#include "guild/model/GuildModelParams.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::None;
using Tessel::Routine;

namespace GuildUtility {
namespace {

// What the cache has, or else what the server answers.
template <class T, class Take, class Ask>
MonadPtr<T> Load(Take take, Ask ask, IWarningView& warningView) {
    return Tessel::Monad::Do<T>([=, view = &warningView](IReturn<T>& result) -> Routine {
        if (const std::optional<T> known = take()) {
            result.Accept(*known);
        } else {
            result.Accept(co_yield GeneralRetryErrorHandler(ask, *view));
        }
    });
}

// The same as if the server had said it.
template <class T>
MonadPtr<T> Refused(const char* code) {
    return Tessel::Monad::Failed<T>(std::make_shared<const Net::RequestException>(
        std::make_shared<const Net::RequestError>(code, "the player's guild has changed")));
}

// The list stays where it is.
template <class T>
std::optional<int> CountOf(const std::optional<std::vector<T>>& list) {
    return list ? std::optional(static_cast<int>(list->size())) : std::nullopt;
}

}  // namespace

std::string Locale() { return std::string(LanguageName::ToCode(Engine::Localization::Current().Language())); }

int GetPrestigeLevel(const PrestigeLevels& table, int prestige) {
    int level = 1;
    for (const auto* next = table.Find(level + 1); next && prestige >= next->PrestigeRequire;) {
        next = table.Find(++level + 1);
    }
    return level;
}

int GetNextLevelNeededPrestige(const PrestigeLevels& table, int prestigeLevel) {
    const PrestigeLevelData* row = table.Find(prestigeLevel + 1);
    if (!row) row = table.Find(prestigeLevel);
    return row ? row->PrestigeRequire : 0;
}

int GetLimitedMissionTimes(int prestigeLevel, int guildLevel) { return std::min(prestigeLevel, guildLevel); }

int GetMaxGuildLevel(const GuildLevels& table) {
    int most = 0;
    for (const auto& [level, row] : table) most = std::max(most, level);
    return most;
}

int GetItemAvailableLevel(int shelfNo) {
    switch (shelfNo) {
        case 3: return 3;
        case 4: return 6;
        case 5: return 9;
        default: return 1;
    }
}

bool IsFreeItem(const GuildItemData& item) { return item.ShelfNo == 0; }
bool IsItemPurchasable(const GuildItemData& item) { return item.InStock && item.IsAvailable; }

bool CheckFreeItemInStock(const GuildStoreData& store) {
    const auto item = std::ranges::find_if(store.Items, IsFreeItem);
    return item != store.Items.end() && IsItemPurchasable(*item);
}

MonadPtr<bool> CheckAvailableFreeItemInStock(const Model& model) {
    return model->GetGuildStore()->Map(CheckFreeItemInStock);
}

MonadPtr<bool> CheckGuildUpgradable(const Model& model) {
    return model->GetInvolvingGuild()->Map([](const GuildData& guild) { return guild.CanLevelUp; });
}

MonadPtr<GuildStatusData> GetGuildStatusData(const Model& model) { return model->GetGuildStatus(Locale()); }

MonadPtr<bool> CheckAttendance(const Model& model) {
    return GetGuildStatusData(model)->Map([](const GuildStatusData& status) { return status.IsInGuild; });
}

MonadPtr<bool> CheckAttendance(const Model& model, IWarningView& warningView) {
    return GeneralRetryErrorHandler([=] { return CheckAttendance(model); }, warningView);
}

MonadPtr<bool> CheckMetagameTipStatus(const Model& model) {
    return GetGuildStatusData(model)->Map([](const GuildStatusData& status) { return status.HasNews(); });
}

std::function<MonadPtr<bool>()> CreateTipStrategy(const GuildModelParams& guild) {
    return [model = guild.Model] { return CheckMetagameTipStatus(model); };
}

MonadPtr<bool> CheckGuildStatus(bool isInGuild, const Model& model, IWarningView& warningView) {
    return CheckAttendance(model, warningView)->Then([=](bool isMember) {
        if (isMember == isInGuild) return Tessel::Monad::Of(isMember);
        return Refused<bool>(isMember ? GuildErrorCodeString::ALREADY_HAVE_GUILD
                                      : GuildErrorCodeString::DO_NOT_HAVE_GUILD);
    });
}

MonadPtr<bool> CheckGuildStatus(const Model& model, IWarningView& warningView) {
    return CheckGuildStatus(model->LocalPlayerData()->IsGuildJoined(), model, warningView);
}

MonadPtr<GuildPosition> GetOwnPosition(const Model& model, IWarningView& warningView) {
    return GeneralRetryErrorHandler([=] { return model->GetPlayerData(); }, warningView)
        ->Then([](const std::shared_ptr<const GuildPlayerData>& player) {
            return player->MemberData ? Tessel::Monad::Of(player->MemberData->Position)
                                      : Refused<GuildPosition>(GuildErrorCodeString::DO_NOT_HAVE_GUILD);
        });
}

// ---- Lists ---------------------------------------------------------------------------------------------------------

MonadPtr<GuildData> GetGuildData(const Cache& cache, const Model& model, IWarningView& warningView) {
    return Load<GuildData>([=] { return cache->GetOwnGuild(); }, [=] { return model->GetInvolvingGuild(); },
                           warningView);
}

MonadPtr<int> GetGuildCount(const Cache& cache, const Model& model, IWarningView& warningView) {
    return Load<int>([=] { return CountOf(cache->FromOtherAPIsGuilds); },
                     [=] { return model->GetPartialNumberOfGuilds(Locale()); }, warningView);
}

MonadPtr<std::vector<GuildInfoData>> GetGuilds(int startIndex, int count, const Cache& cache, const Model& model,
                                               IWarningView& warningView) {
    return Load<std::vector<GuildInfoData>>([=] { return cache->GetGuilds(startIndex, count); },
                                            [=] { return model->GetGuilds(startIndex, count, Locale()); }, warningView);
}

MonadPtr<int> GetApplicantCount(const Cache& cache, const Model& model, IWarningView& warningView) {
    return Load<int>([=] { return CountOf(cache->FromOtherAPIsApplicants); },
                     [=] { return model->GetInvolvingGuildNumberOfApplicants(); }, warningView);
}

MonadPtr<std::vector<GuildApplicantData>> GetApplicants(int startIndex, int count, const Cache& cache,
                                                        const Model& model, IWarningView& warningView) {
    return Load<std::vector<GuildApplicantData>>([=] { return cache->GetApplicants(startIndex, count); },
                                                 [=] { return model->GetInvolvingGuildApplicants(startIndex, count); },
                                                 warningView);
}

MonadPtr<std::vector<GuildMemberData>> GetMembers(int startIndex, int count, const Cache& cache, const Model& model,
                                                  IWarningView& warningView) {
    const auto take = [=]() -> std::optional<std::vector<GuildMemberData>> {
        auto members = cache->GetGuildMembers();
        if (!members) return std::nullopt;
        SortMembers(*members, model->LocalPlayerData()->OID());
        return Slice(*members, startIndex, count);
    };
    return Load<std::vector<GuildMemberData>>(
        take, [=] { return model->GetInvolvingGuildMembers(startIndex, count); }, warningView);
}

MonadPtr<None> LeaveGuild(const Cache& cache, const std::shared_ptr<IGuildOperation>& operation,
                          IWarningView& warningView) {
    return GeneralRetryErrorHandler([=] { return operation->QuitGuild(Locale()); }, warningView)
        ->Then([=](const std::vector<GuildInfoData>& guilds) {
            cache->ClearCache();
            cache->FromOtherAPIsGuilds = guilds;
        });
}

}  // namespace GuildUtility

namespace GuildPermission {
namespace {

constexpr int kMember = static_cast<int>(GuildPosition::Member);
constexpr int kDeputy = static_cast<int>(GuildPosition::DeputyLeader);
constexpr int kLeader = static_cast<int>(GuildPosition::Leader);

}  // namespace

bool CheckKickGuildMemberPermission(int playerPosition, int targetMemberPosition) {
    return playerPosition == kLeader || (playerPosition == kDeputy && targetMemberPosition == kMember);
}

bool CheckAssignPositionToGuildMemberPermission(int playerPosition, int) { return playerPosition == kLeader; }

}  // namespace GuildPermission
}  // namespace Tavrin::Omber::GUI::Guild
