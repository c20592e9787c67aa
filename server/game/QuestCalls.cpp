// Chapters, quests, and what is open when.

#include <set>

#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/design/ChapterListFactory.h"
#include "data/design/HeroLimit.h"
#include "data/player/Player.h"
#include "engine/core/Log.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "engine/text/Dates.h"
#include "server/game/Calls.h"
#include "server/game/Guilds.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

namespace {

constexpr std::size_t kPlaces = 4;                    // gold, black, white, a helper
constexpr int kReviveCost[] = {10, 20, 30, 50, 100};  // as BattleData shows it

// How often the player has won something in this chapter today.
int PlaysToday(const Visit& visit, const std::string& chapter) {
    const QuestRecord& record = visit.state.QuestRecord;
    const int* plays = record.QuestDailyLimit.Find(chapter);
    return plays && visit.DayOf(record.RefreshedAt) == visit.Day() ? *plays : 0;
}

void CountPlay(Visit& visit, const std::string& chapter) {
    const int plays = PlaysToday(visit, chapter) + 1;
    QuestRecord& record = visit.state.QuestRecord;
    if (visit.DayOf(record.RefreshedAt) != visit.Day()) record.QuestDailyLimit.clear();
    record.RefreshedAt = visit.now;
    record.QuestDailyLimit.Set(chapter, plays);
}

std::vector<EventData> OpenEvents(const Visit& visit, std::string_view category) {
    std::vector<EventData> events;
    for (const EventPlan& event : visit.world.events) {
        const Season::Times times = event.season.At(visit.now);
        if (event.category != category || !times.Has(visit.now)) continue;
        events.push_back({event.category, event.value, times.begin, times.end, PlaysToday(visit, event.value)});
    }
    return events;
}

// The chapters that the player may see now, as his own client lists them.
std::vector<ChapterInfo> OpenChapters(const Visit& visit) {
    std::vector<ChapterInfo> open;
    const auto lists = ChapterListFactory(visit.world.data.Chapters)
                           .GenerateChapterList(visit.state.MyQuests, OpenEvents(visit, "Chapter"));
    for (const auto& [category, chapters] : lists) {
        for (const auto& chapter : chapters) open.push_back(chapter);
    }
    return open;
}

int WinsOf(const Visit& visit, const std::string& quest) {
    const QuestEntity* entity = visit.state.MyQuests.Find(quest);
    return entity ? entity->WinCount : 0;
}

bool IsOpen(const Visit& visit, const QuestData& quest) {
    const std::string& before = quest.RequireQuestId;
    return before.empty() || before == "-1" || WinsOf(visit, before) > 0;
}

void CheckMayEnter(const Visit& visit, const QuestData& quest) {
    if (visit.world.data.Chapters.At(quest.Chapter).Category != ChapterCategory::Tutorial) {
        const auto open = OpenChapters(visit);
        const auto chapter =
            std::ranges::find(open, quest.Chapter, [](const ChapterInfo& info) { return info.Data->Id; });
        if (chapter == open.end() || chapter->Data->IsLock) throw Refusal("CLOSED_QUEST_ID", quest.Id);
        if (chapter->Data->DailyCount >= 0 && chapter->RemainCount() <= 0) {
            throw Refusal("REACH_QUEST_DAILY_LIMIT", quest.Chapter);
        }
    }
    const bool isOldEnough = visit.state.Role != 0 || visit.state.Level >= quest.RequireLevel;
    if (!isOldEnough || !IsOpen(visit, quest)) throw Refusal("ENTER_QUEST_ERROR", quest.Id);
}

// Who goes: the player's own heroes, each in a place of one of his colours, and whoever the quest has designated.
Team MakeTeam(const Visit& visit, const QuestPlan& plan, const Party& party) {
    const auto& heroes = visit.world.data.Heroes;
    DesinatedHeroEntityTeam designated;
    designated.limitTypes.fill(TeamLimitRuleType::Any);
    if (plan.team != GameData::NO_LIMIT_TABLE_ID) {
        const Player player(visit.state);
        designated = HeroLimit::GetDesinatedHeroEntityTeamByTeamLimitData(visit.world.data.TeamLimits.At(plan.team),
                                                                          player, heroes);
    }

    Team team;
    for (std::size_t i = 0; i < kPlaces; ++i) {
        if (designated.limitTypes[i] != TeamLimitRuleType::Any) {
            team.push_back(designated.heros[i]);
            continue;
        }
        const PartyMember member = i < party.size() ? party[i] : PartyMember();
        if (HeroEntity::IsEmptyHeroId(member.HeroId)) {
            if (i < 3) throw Refusal("TEAM_HEROES_NOT_ENOUGH");
            team.push_back(HeroForInspect::MyEmptyHero());
            continue;
        }
        // He would learn twice. A guest who looks like him is somebody else.
        const auto isHe = [&](const auto& other) {
            return other->IsPlayerHero() && other->Hero->HeroId == member.HeroId;
        };
        if (std::ranges::any_of(team, isHe)) {
            throw Refusal("INVALID_ARGUMENT", member.HeroId + " is there twice");
        }
        const auto hero = std::make_shared<const HeroEntity>(visit.HeroAt(i, member.HeroId));
        team.push_back(HeroForInspect::CreateByPlayerHero(hero, member.SkillSetId));
        team.back()->ValidateIsUsingOwnedSkillSetId(heroes.At(member.HeroId));
    }
    return team;
}

// A level that nobody has written yet is an empty one.
std::string LevelJson(const World& world, const std::string& level) {
    if (level.find_first_of("/.") != std::string::npos) throw Refusal("INVALID_ARGUMENT", "levelId");
    const std::string file = Engine::Files::JoinSafe(world.levels, level + ".json");
    if (Engine::Files::Exists(file)) return Engine::Files::Read(file);
    Engine::Log::Warning("there is no level " + file);
    return Engine::Json(Engine::Json::Object{{"name", level}}).ToText();
}

// The four things that the list of quests has room for; money only where there is nothing else.
std::string Shown(const World& world, const Items& items) {
    std::vector<std::string> ids;
    for (const auto& [id, count] : items) ids.push_back(id);
    std::ranges::stable_sort(ids, std::ranges::greater(),
                             [&](const std::string& id) { return world.data.Items.At(id).Viewable; });
    std::string shown;
    for (std::size_t i = 0; i < std::min<std::size_t>(ids.size(), 4); ++i) shown += (i ? ";" : "") + ids[i];
    return shown.empty() ? "-1" : shown;
}

const QuestPlan& PlanOf(const World& world, const std::string& quest) {
    const auto plan = world.quests.find(quest);
    if (plan == world.quests.end()) throw Refusal("CLOSED_QUEST_ID", quest);
    return plan->second;
}

// What a won quest brings. Each chest by the road can be opened once.
QuestPlan::Reward RewardOf(Visit& visit, const QuestPlan& plan, const QuestEntity& quest,
                           const std::vector<int>& picks) {
    const bool isDaily = visit.world.data.Quests.At(quest.RowId).DropRule == QuestDropRule::DailyOnce;
    if (isDaily && quest.WinCount > 0 && visit.DayOf(quest.LastReward) == visit.Day()) return {};

    QuestPlan::Reward reward = quest.WinCount == 0 ? plan.first : plan.again;
    for (const QuestPlan::Drop& drop : plan.drops) {
        if (visit.Dice().Range(0, 100) < drop.percent) reward.items[drop.item] += drop.count;
    }
    const auto& chests = visit.player.run->chests;
    for (const int pick : std::set<int>(picks.begin(), picks.end())) {
        if (pick < 0 || static_cast<std::size_t>(pick) >= chests.size()) continue;
        const DropItemChest& chest = chests[static_cast<std::size_t>(pick)];
        reward.items[chest.ItemId] += chest.ItemCount;
        visit.Count("chestsOpened");
    }
    return reward;
}

APIResponse<LeaveQuestData, LeaveQuestMeta> Leave(Visit& visit, const LeaveQuest& end) {
    const auto& run = visit.player.run;
    if (!run || run->record != end.battleRecordId) throw Refusal("ANOTHER_QUEST_ENTERED", end.questId);
    if (run->quest != end.questId) throw Refusal("INVALID_ARGUMENT", "the player isn't in this quest");
    APIResponse<LeaveQuestData, LeaveQuestMeta> answer;
    auto& [data, meta] = answer;
    PlayerState& state = visit.state;
    QuestEntity quest = state.MyQuests.At(end.questId);
    const bool hasWon = end.result == LeaveQuestResult::QuestSuccess;
    ++quest.EnterCount;

    ItemPack got;
    QuestPlan::Reward reward;
    const int gemsBefore = state.Gem;
    if (hasWon) {
        reward = RewardOf(visit, PlanOf(visit.world, end.questId), quest, end.chestPicks);
        got = visit.Give(reward.items);
        visit.GiveExp(reward.exp);
        data.Reward.IsFirst = quest.WinCount == 0;
        if (data.Reward.IsFirst) meta.NewUnlockQuests = visit.world.data.GetUnlockedQuestId(end.questId);
        ++quest.WinCount;
        quest.LastReward = visit.now;
        visit.Count("questsWon");
        visit.Count(QuestAsCounted(end.questId));
        if (!run->neighbour.empty()) visit.Count("questsWonWithGuildHero");
        const ChapterData& chapter = visit.world.data.Chapters.At(visit.world.data.Quests.At(end.questId).Chapter);
        if (chapter.Category == ChapterCategory::Challenge) visit.Count("trialsWon");
        CountPlay(visit, chapter.Id);
    }
    state.MyQuests.Set(end.questId, quest);

    const auto amount = [&](const char* money) {
        const ItemEntity* item = got.Find(money);
        return item ? item->ItemCount : 0;
    };
    data.QuestId = end.questId;
    data.Reward.ExpPlayer = reward.exp;
    data.Reward.ExpHero = reward.heroExp;
    data.Reward.Coin = amount("1001");
    data.Reward.Ring = amount("1002");
    data.Reward.Soul = amount("1004");
    data.Items.emplace();
    for (const auto& [id, item] : got) {
        if (const ItemEntity* owned = state.OwnedItems.Find(id)) {
            data.Reward.DropItems.push_back(item);
            data.Items->Add(id, *owned);
        }
    }
    // The summary has bars for the other money only.
    if (const ItemEntity* rings = got.Find("1002")) data.Reward.DropItems.push_back(*rings);

    data.Heroes.emplace();
    for (const auto& member : run->team) {
        // As he is now: he may have grown since, on another device.
        const auto* own = member->IsPlayerHero() ? state.MyHeroes.Find(member->Hero->HeroId) : nullptr;
        const auto before = own ? *own : member->Hero;
        auto after = before;
        if (own && reward.heroExp > 0) {
            HeroEntity hero = *before;
            visit.Raise(hero, reward.heroExp);
            after = visit.Keep(hero);
        }
        meta.OldHeroes.Set(before->HeroId, before);
        data.Heroes->push_back(after);
        data.MyHeroFlags.push_back(own != nullptr);
        data.CurrentTeam.push_back(std::make_shared<HeroForInspect>(after, member->UsingSkillSetId, member->OwnerData));
    }

    for (const ChapterInfo& chapter : OpenChapters(visit)) {
        if (chapter.Data->Category != ChapterCategory::Main) continue;
        data.UnlockRegions.push_back(chapter.Data->Region);
        if (data.Reward.IsFirst && chapter.Data->RequireQuestId == end.questId) {
            meta.NewUnlockRegion = chapter.Data->Region;
        }
    }
    data.UpdatedQuests = {quest};
    visit.FillGems(data);
    data.Soul = state.Soul;
    data.Coin = state.Coin;
    data.Ring = state.Ring;
    data.Exp = state.Exp;
    data.Level = state.Level;
    meta.Result = end.result;
    meta.DeltaGem = state.Gem - gemsBefore;
    visit.player.run.reset();
    return answer;
}

}  // namespace

void AddQuestCalls(Calls& calls, const std::string& battleRecordKey) {
    calls.On(
        [](Visit& visit, const GetEventList& wish) -> EventDataList { return {OpenEvents(visit, wish.category)}; });

    calls.On([](Visit& visit, const GetChapters& wish) -> GetChaptersResult {
        GetChaptersResult result;
        for (const ChapterInfo& chapter : OpenChapters(visit)) {
            if (wish.category == ChapterCategory::All || chapter.Data->Category == wish.category)
                result.Chapters.push_back(*chapter.Data);
        }
        return result;
    });

    calls.On([](Visit& visit, const GetChapterQuests& wish) -> APIResponse<GetQuestData, GetQuestMeta> {
        GetQuestData data;
        for (const auto& [id, quest] : visit.world.data.Quests) {
            const auto plan = visit.world.quests.find(id);
            if (quest.Chapter != wish.chapterId || plan == visit.world.quests.end() || !IsOpen(visit, quest)) continue;
            const auto info = std::make_shared<QuestInfo>();
            info->Id = id;
            info->Name = plan->second.level;
            info->RequireLevel = quest.RequireLevel;
            info->RequireQuestId = quest.RequireQuestId;
            info->LevelId = plan->second.level;
            info->SceneId = plan->second.scene.empty() ? info->LevelId : plan->second.scene;
            info->HeroLimitId = plan->second.team;
            info->QuestPOI = plan->second.place;
            info->SubTitle = plan->second.kind;
            info->Chapter = wish.chapterId;
            info->DisplayItemTypeName = plan->second.shows;
            info->RecommendLevel = plan->second.recommended;
            info->DisplayDropItem = Shown(visit.world, plan->second.first.items);
            data.QuestInfos.push_back(info);
        }
        const Engine::Ticks tomorrow = Engine::FromUnixSeconds((visit.Day() + 1) * 86400);
        return {data, {static_cast<int>((tomorrow - visit.now) / Engine::kTicksPerSecond)}};
    });

    calls.On([](Visit& visit, const GetLevelData& wish) -> GetLevelDataResult {
        return {LevelJson(visit.world, wish.levelId), nullptr};
    });

    calls.On([](Visit& visit, const EnterQuest& wish) -> EnterQuestResult {
        const QuestPlan& plan = PlanOf(visit.world, wish.questId);
        CheckMayEnter(visit, visit.world.data.Quests.At(wish.questId));

        auto& run = visit.player.run.emplace();
        run.quest = wish.questId;
        run.record = Engine::ToHex(Engine::RandomBytes(16));
        run.team = MakeTeam(visit, plan, wish.party);
        for (const Chance& chest : plan.chests) {
            const bool isPlain = visit.world.data.Items.At(chest.item).Rank < 3;
            run.chests.push_back({isPlain ? 1 : 0, chest.item, chest.count});
        }
        if (!visit.state.MyQuests.Contains(wish.questId)) {
            visit.state.MyQuests.Add(wish.questId, QuestEntity(wish.questId));
        }

        EnterQuestResult result;
        result.LevelJson = LevelJson(visit.world, plan.level);
        result.QuestId = wish.questId;
        result.BattleRecordID = run.record;
        result.Quest = visit.state.MyQuests.At(wish.questId);
        result.Team = run.team;
        result.DropItemChests = run.chests;
        if (wish.guildAssistant) {
            const GuildAssistantsData& wished = *wish.guildAssistant;
            result.GuildAssistant = Borrow(visit, wished.OID, wished.Assistant->Hero->HeroId);
            run.neighbour = result.GuildAssistant.OID;
        }
        return result;
    });

    calls.On([battleRecordKey](Visit& visit, const LeaveQuest& end) {
        if (end.h != Engine::ToBase64(Engine::HmacSha256(battleRecordKey, end.battleRecordId))) {
            throw Refusal("INVALID_ARGUMENT", "this end isn't proven");
        }
        return visit.Once<APIResponse<LeaveQuestData, LeaveQuestMeta>>("quest/" + end.battleRecordId,
                                                                       [&] { return Leave(visit, end); });
    });

    calls.On([](Visit& visit, const RevivePlayer& wish) -> RevivePlayerResult {
        const auto count = static_cast<std::size_t>(wish.reviveCount);
        if (!visit.player.run || count >= std::size(kReviveCost)) throw Refusal("INVALID_ARGUMENT", "nobody gets up");
        // The same number again: the first answer was lost.
        visit.Once<int>("revive/" + visit.player.run->record + "/" + std::to_string(count), [&] {
            visit.Pay(StoreCurrency::Gem, kReviveCost[count]);
            return kReviveCost[count];
        });
        RevivePlayerResult result;
        visit.FillGems(result);
        return result;
    });
}

}  // namespace StandIn
