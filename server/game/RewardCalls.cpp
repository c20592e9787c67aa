// Mails, missions, point events, banners.

#include <ranges>

#include "data/backend/MissionCalls.h"
#include "engine/text/Dates.h"
#include "guild/common/GuildUtility.h"
#include "server/game/Calls.h"
#include "server/game/Guilds.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
namespace GuildUtility = GUI::Guild::GuildUtility;

namespace {

constexpr int kMissionPrestige = 10;  // for one of the guild

// ---- Mails ---------------------------------------------------------------------------------------------------------

// The newest come first.
void FillMails(const Visit& visit, MailPack& unread, MailPack& read) {
    std::vector<Mail> mails;
    const auto send = [&](const Mail& plan, std::string id, Engine::Ticks sent) {
        if (sent > visit.now) return;
        Mail& mail = mails.emplace_back(plan);
        mail.MsgId = std::move(id);
        mail.Timestamp = Engine::ToUnixSeconds(sent);
    };
    for (const MailPlan& plan : visit.world.mails | std::views::reverse) {
        if (!plan.card) {
            send(plan, plan.MsgId, visit.player.made + plan.day * Engine::kTicksPerSecond * 86400);
            continue;
        }
        for (const std::int64_t day : visit.player.mornings) {
            send(plan, plan.MsgId + "_" + std::to_string(day), Engine::FromUnixSeconds(day * 86400));
        }
    }
    const std::vector<MailPlan>& plans = visit.world.mails;
    for (int i = plans.empty() ? 0 : visit.player.letters; i > 0; --i) {
        const MailPlan& plan = plans[static_cast<std::size_t>(i) % plans.size()];
        send(plan, plan.MsgId + "_" + std::to_string(i), visit.player.made + i * Engine::kTicksPerSecond * 60);
    }
    std::ranges::stable_sort(mails, std::greater(), &Mail::Timestamp);
    for (const Mail& mail : mails) {
        const auto& known = visit.player.mails;
        const bool isRead = std::ranges::find(known, mail.MsgId) != known.end();
        (isRead ? read : unread).Add(mail.MsgId, mail);
    }
}

// What is attached, as things that can be given.
Items AttachedTo(const Mail& mail) {
    static const std::map<std::string_view, const char*> money = {
        {"coin", "1001"}, {"ring", "1002"}, {"gem", "1003"}, {"soul", "1004"}};
    if (mail.AttCount < 1) return {};
    const auto found = money.find(mail.AttType);
    return {{found == money.end() ? mail.AttType : std::string(found->second), mail.AttCount}};
}

// ---- Missions ------------------------------------------------------------------------------------------------------

bool IsWon(const Visit& visit, const std::string& quest) {
    const QuestEntity* const entity = visit.state.MyQuests.Find(quest);
    return entity && entity->WinCount > 0;
}

// Of the story.
int WonChapters(const Visit& visit) {
    std::map<std::string, bool> isWon;
    for (const auto& [id, quest] : visit.world.data.Quests) {
        const ChapterData* const chapter = visit.world.data.Chapters.Find(quest.Chapter);
        if (!chapter || chapter->Category != ChapterCategory::Main) continue;
        isWon.try_emplace(quest.Chapter, true).first->second &= IsWon(visit, id);
    }
    return static_cast<int>(std::ranges::count_if(isWon, [](const auto& chapter) { return chapter.second; }));
}

// What a mission counts: something that the player is, or has done.
int CountOf(const Visit& visit, const std::string& what) {
    const auto heroes = [&](auto isCounted) {
        return static_cast<int>(
            std::ranges::count_if(visit.state.MyHeroes, [&](const auto& hero) { return isCounted(*hero.second); }));
    };
    if (what == "playerLevel") return visit.state.Level;
    if (what == "chaptersWon") return WonChapters(visit);
    if (what == "heroesOwned") return static_cast<int>(visit.state.MyHeroes.size());
    if (what == "heroesAtLevel5") return heroes([](const HeroEntity& hero) { return hero.Level >= 5; });
    if (what == "heroesAtLevel10") return heroes([](const HeroEntity& hero) { return hero.Level >= 10; });
    if (what == "heroRank") {
        int highest = 0;
        for (const auto& [id, hero] : visit.state.MyHeroes) highest = std::max(highest, hero->Rank);
        return highest;
    }
    const auto count = visit.player.counts.find(what);
    return count == visit.player.counts.end() ? 0 : count->second;
}

Mission MissionOf(const Visit& visit, const MissionPlan& plan) {
    const auto found = visit.player.missions.find(plan.id);
    const StoredPlayer::Mission record = found == visit.player.missions.end() ? StoredPlayer::Mission() : found->second;
    Mission mission;
    mission.MissionId = plan.id;
    mission.Type = plan.counts;
    mission.Target = plan.target;
    mission.Current = std::min(CountOf(visit, plan.counts) - record.from, plan.target);
    mission.Complete = record.done;
    mission.ExpiredTime =
        plan.days > 0 ? Engine::FromUnixSeconds(visit.PeriodOf(plan) * plan.days * 86400) : Engine::kLastDate;
    return mission;
}

// Those of the guild are for its members, up to the level that their page of prestige tells; others wait for something
// before them.
bool IsOpen(Visit& visit, const MissionPlan& plan) {
    if (plan.category == "guild") {
        const StoredGuild* const guild = FindOwnGuild(visit);
        if (!guild) return false;
        const int prestige = GuildUtility::GetPrestigeLevel(visit.world.data.PrestigeLevels, visit.state.Prestige);
        if (GuildUtility::GetLimitedMissionTimes(prestige, guild->level) < plan.level) return false;
    }
    if (!plan.quest.empty() && !IsWon(visit, plan.quest)) return false;
    if (plan.after.empty()) return true;
    const auto before = visit.player.missions.find(plan.after);
    return before != visit.player.missions.end() && before->second.done;
}

// To a chapter or a pack that isn't open now.
bool LeadsNowhere(const Visit& visit, const BannerData& banner) {
    if (banner.action == BannerAction::Chapter) {
        const ChapterData* const chapter = visit.world.data.Chapters.Find(banner.actionValue);
        return !chapter || (!chapter->RequireQuestId.empty() && !IsWon(visit, chapter->RequireQuestId));
    }
    return banner.action == BannerAction::Gashapon && std::ranges::none_of(visit.world.packs, [&](const auto& pack) {
               return pack.id == banner.actionValue && pack.season.At(visit.now).Has(visit.now);
           });
}

MissionPack Missions(Visit& visit) {
    MissionPack pack;
    for (const MissionPlan& plan : visit.world.missions) {
        MissionList& category = pack.try_emplace(plan.category).first->second;
        if (IsOpen(visit, plan)) category.push_back(MissionOf(visit, plan));
    }
    return pack;
}

// ---- Point events --------------------------------------------------------------------------------------------------

std::vector<RewardStatus> Rewards(const Visit& visit, const std::string& group) {
    std::vector<RewardStatus> list;
    for (const auto& [id, reward] : visit.world.data.RewardGroups) {
        if (GroupOf(id) != group) continue;
        const auto found = visit.player.missions.find("point/" + id);
        list.push_back({id, reward.TargetItemId, visit.Collected(reward.TargetItemId), reward.TargetCount,
                        found != visit.player.missions.end() && found->second.done});
    }
    return list;
}

}  // namespace

void AddRewardCalls(Calls& calls) {
    calls.On([](Visit& visit, const GetMails&) {
        GetMailResult result;
        FillMails(visit, result.NewMails, result.ReadMails);
        return result;
    });
    calls.On([](Visit& visit, const ReadMail& wish) -> APIResponse<ReadMailResult, ReadMailMeta> {
        ReadMailResult data;
        MailPack unread, read;
        FillMails(visit, unread, read);
        for (const std::string& id : wish.readMsgIds) {
            const Mail* mail = unread.Find(id) ? unread.Find(id) : read.Find(id);
            if (!mail) throw Refusal("INVALID_ARGUMENT", "there is no mail " + id);
            const auto got = visit.Once<ItemPack>("mail/" + id, [&] {
                if (read.Contains(id)) return ItemPack();  // a prepared player had it
                visit.player.mails.push_back(id);
                visit.Count("lettersRead");
                return visit.Give(AttachedTo(*mail));
            });
            for (const auto& [item, entity] : got) {
                const ItemEntity* known = data.DeltaItems.Find(item);
                data.DeltaItems.Set(item, ItemEntity(item, entity.ItemCount + (known ? known->ItemCount : 0)));
            }
        }
        FillMails(visit, data.NewMails, data.ReadMails);
        visit.FillTotals(data, data.DeltaItems);

        ReadMailMeta meta;
        const auto gained = [&](const char* money) {
            const ItemEntity* item = data.DeltaItems.Find(money);
            return item ? item->ItemCount : 0;
        };
        meta.Coin = gained("1001");
        meta.Ring = gained("1002");
        meta.Gem = meta.SystemGem = gained("1003");
        meta.Soul = gained("1004");
        meta.Medal = gained("1005");
        meta.Items = data.DeltaItems;
        return {data, meta};
    });

    calls.On([](Visit& visit, const GetMissions&) { return GetMissionResult{Missions(visit)}; });
    calls.On([](Visit& visit, const GetMissionReward& wish) {
        const std::string& id = wish.missionId;
        const auto plan = std::ranges::find(visit.world.missions, id, &MissionPlan::id);
        if (plan == visit.world.missions.end() || !IsOpen(visit, *plan)) {
            throw Refusal("INVALID_ARGUMENT", "there is no mission " + id);
        }

        auto& record = visit.player.missions[id];
        const Mission mission = MissionOf(visit, *plan);
        const bool isDone = mission.Current >= mission.Target;
        if (!isDone && plan->days == 0) throw Refusal("INVALID_ARGUMENT", id + " isn't done");
        if (isDone) {  // also one that had its reward before the clock went back
            record.paid = record.period;
            record.done = true;
        }
        GetMissionRewardResult result;
        // One that isn't done has begun anew since its answer was lost: then it is the last reward that is asked for.
        result.DeltaItems = visit.Once<ItemPack>("mission/" + id + "/" + std::to_string(record.paid), [&] {
            if (!isDone) return ItemPack();
            if (StoredGuild* const guild = plan->category == "guild" ? FindOwnGuild(visit) : nullptr) {
                ++guild->missions;
                ++visit.player.guild.missions;
                GainPrestige(visit, kMissionPrestige);
            }
            const MissionData& reward = visit.world.data.Missions.At(id);
            return visit.Give({{reward.ItemId, reward.RewardCount}});
        });
        visit.BeginMissions();  // the present one, if its reward was one that had waited
        result.Missions = Missions(visit);
        visit.FillTotals(result, result.DeltaItems);
        return result;
    });

    calls.On([](Visit& visit, const GetPointEventStatus& wish) -> GetPointEventStatusResult {
        return {Rewards(visit, wish.rewardGroupId)};
    });
    calls.On([](Visit& visit, const GetPointEventReward& wish) {
        const std::string& id = wish.pointEventId;
        const RewardGroupData* reward = visit.world.data.RewardGroups.Find(id);
        if (!reward) throw Refusal("INVALID_ARGUMENT", "there is no reward " + id);
        GetPointEventRewardResult result;
        result.DeltaItems = visit.Once<ItemPack>("point/" + id, [&] {
            if (visit.Collected(reward->TargetItemId) < reward->TargetCount)
                throw Refusal("INVALID_ARGUMENT", "not yet");
            visit.player.missions["point/" + id].done = true;
            return visit.Give({{reward->RewardItemId, reward->RewardCount}});
        });
        result.Missions = Missions(visit);
        result.RewardStatusList = Rewards(visit, std::string(GroupOf(id)));
        visit.FillTotals(result, result.DeltaItems);
        return result;
    });

    calls.On([](Visit& visit, const GetBannerList&) -> BannerDataList {
        std::vector<BannerData> banners = visit.world.banners;
        std::erase_if(banners, [&](const BannerData& banner) { return LeadsNowhere(visit, banner); });
        return {banners};
    });
}

}  // namespace StandIn
