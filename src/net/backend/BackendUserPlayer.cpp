#include "data/analytics/EventRecords.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/text/Format.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {
namespace {

using Engine::ToJson;

int NumberOf(const std::string& id) {
    const auto number = Engine::ParseNumber<int>(id);
    if (!number) throw Engine::Exception("\"" + id + "\" is no number");
    return *number;
}

// By the number that their id is. One that is none fails the whole list.
void SortById(auto& list, auto idOf) {
    for (const auto& item : list) NumberOf(std::invoke(idOf, item));
    std::ranges::sort(list, {}, [&](const auto& item) { return NumberOf(std::invoke(idOf, item)); });
}

}  // namespace

// ---- The player -----------------------------------------------------------------------------------------------------

Tessel::MonadPtr<Tessel::None> BackendUser::CreatePlayer(const std::string& name, const std::string& uuid) {
    return std::make_shared<Net::Request<Tessel::None>>(_server.http,
                                                        RequestOf(Post("/p/create", {{"name", name}, {"uuid", uuid}})));
}

Answer<UpdatePlayerInfoResult> BackendUser::UpdatePlayerInfo(const std::string& name, const std::string& avatarId) {
    return Ask<UpdatePlayerInfoResult>(Post("/p/info", {{"name", name}, {"avatarId", avatarId}}), Accepted());
}

Answer<RegisterDeviceIdResultData> BackendUser::RegisterDeviceId(const std::string& deviceId) {
    return Ask<RegisterDeviceIdResultData>(Post("/p/devices", {{"deviceId", deviceId}}));
}

Answer<GetPlayerProfileData> BackendUser::GetPlayerProfile(const std::string& targetOid) {
    return Ask<GetPlayerProfileData>(Post("/p/profile", {{"targetOid", targetOid}}));
}

// ---- Heroes and teams -----------------------------------------------------------------------------------------------

// As the hero is known: once she has changed, it is another wish.
std::string BackendUser::WishFor(const std::string& heroId, int exp) const {
    const auto* const hero = _player.MyHeroes().Find(heroId);
    return heroId + " " + std::to_string(exp) + " " + (hero ? Engine::WriteJson(**hero) : "");
}

Answer<LevelUpHeroResult> BackendUser::LevelUpHero(const std::string& heroId, int exp) {
    return AskOnce<LevelUpHeroResult>(Post("/p/hero/levelup", {{"heroId", heroId}, {"exp", exp}}), WishFor(heroId, exp),
                                      Reported(&IAnalytics::LogLevelUpHero, heroId));
}

Answer<RankUpHeroResult> BackendUser::RankUpHero(const std::string& heroId) {
    return AskOnce<RankUpHeroResult>(Post("/p/hero/rankup", {{"heroId", heroId}}), WishFor(heroId, 0),
                                     Reported(&IAnalytics::LogRankUpHero, heroId));
}

Answer<SummonHeroResult> BackendUser::SummonHero(const std::string& itemId) {
    return Ask<SummonHeroResult>(Post("/p/hero/summon", {{"itemId", itemId}}),
                                 Reported(&IAnalytics::LogSummonHero, itemId));
}

Answer<SavePartiesResult> BackendUser::SaveParties(const std::map<int, Party>& parties) {
    return Ask<SavePartiesResult>(Post("/p/parties", {{"parties", ToJson(parties)}}), Accepted());
}

// ---- Quests ---------------------------------------------------------------------------------------------------------

Answer<GetChaptersResult> BackendUser::GetChapters(ChapterCategory chapterCategory) {
    return Ask<GetChaptersResult>(Post("/p/chapters", {{"category", static_cast<int>(chapterCategory)}}),
                                  [](auto& answer) { SortById(answer.Data.Chapters, &ChapterData::Id); });
}

Answer<GetQuestData, GetQuestMeta> BackendUser::GetChapterQuests(const std::string& chapterId) {
    return Ask<GetQuestData, GetQuestMeta>(Post("/p/chapter", {{"chapterId", chapterId}}), [](auto& answer) {
        SortById(answer.Data.QuestInfos, [](const auto& quest) { return quest->Id; });
    });
}

Answer<GetLevelDataResult> BackendUser::GetLevelData(const std::string& levelId) {
    return Ask<GetLevelDataResult>(Post("/p/level_data", {{"levelId", levelId}}),
                                   [this](auto& answer) { ReadLevel(answer.Data); });
}

Answer<EnterQuestResult> BackendUser::EnterQuest(const std::string& questId, const Party& party, int partyIndex,
                                                 const std::optional<GuildAssistantsData>& assistant) {
    std::vector<std::string> heroIds;
    for (const PartyMember& member : party) heroIds.push_back(member.HeroId);
    return Ask<EnterQuestResult>(Post("/p/quest/enter", {{"questId", questId},
                                                         {"party", ToJson(party)},
                                                         {"partyIndex", partyIndex},
                                                         {"guildAssistant", ToJson(assistant)}}),
                                 [=, this](auto& answer) {
                                     ReadLevel(answer.Data);
                                     _analytics.LogEnterQuest({_player, answer.Data, questId, heroIds});
                                     _player.Accept(answer.Data);
                                 });
}

Answer<LeaveQuestData, LeaveQuestMeta> BackendUser::LeaveQuest(const std::string& questId,
                                                               const std::string& battleRecordId,
                                                               LeaveQuestResult result,
                                                               const std::vector<int>& chestPicks,
                                                               const QuestStatistic& stats) {
    const std::string proof = Engine::ToBase64(Engine::HmacSha256(_server.secret->Fetch().Bytes(), battleRecordId));
    return Ask<LeaveQuestData, LeaveQuestMeta>(
        Post("/p/quest/leave", {{"questId", questId},
                                {"battleRecordId", battleRecordId},
                                {"h", proof},
                                {"result", static_cast<int>(result)},
                                {"chestPicks", ToJson(chestPicks)},
                                {"statistic", ToJson(stats)}}),
        [=, this](const auto& answer) {
            _analytics.LogLeaveQuest({_player, battleRecordId, stats, answer.Data, answer.Meta});
            _player.Accept(answer.Data, answer.Meta);
        });
}

Answer<RevivePlayerResult> BackendUser::RevivePlayer(int reviveCount) {
    return Ask<RevivePlayerResult>(Post("/p/revive", {{"reviveCount", reviveCount}}),
                                   Reported(&IAnalytics::LogRevivePlayer));
}

Answer<SetTutorialCompletedResult> BackendUser::SetTutorialCompleted(const std::string& flag, bool value) {
    return Ask<SetTutorialCompletedResult>(Post("/p/tutorial", {{"flag", flag}, {"isOn", value}}), Accepted());
}

Answer<TutorialSummonResult> BackendUser::TutorialSummon() {
    return Ask<TutorialSummonResult>(Post("/p/tutorial/summon", {}),
                                     Reported(&IAnalytics::LogRollGashapon, "tutorial", false));
}

}  // namespace Tavrin::Omber::Backend
