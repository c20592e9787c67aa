/*
 * Sends the actions of the player, his heroes and his quests. They go through Ask, except for
 * CreatePlayer, with a step where the answer has to be sorted, read or logged before the player's
 * state changes. Hero upgrades add the hero's present JSON to the wish, which tells a repeated
 * request from a new one. Level data passes through ReadLevel on both ways in, GetLevelData and
 * EnterQuest, and LeaveQuest adds a proof made from the battle's record id.
 */
#include "data/analytics/EventRecords.h"
#include "data/backend/GuildCalls.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/SummonCalls.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/text/Format.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {
namespace {

int NumberOf(const std::string& id) {
    const auto number = Engine::ParseNumber<int>(id);
    if (!number) throw Engine::Exception("\"" + id + "\" is no number");
    return *number;
}

// By the number that their id is. One that is none fails the whole list.
void SortById(auto& list, auto idOf) {
    // Checks each id before anything is moved. The sort alone wouldn't do: it compares nothing in
    // a list of one, so a single chapter with the id "abc" would pass, and a throw in mid-sort
    // could leave the list half ordered.
    for (const auto& item : list) NumberOf(std::invoke(idOf, item));
    // Compares as numbers, since as text "10" would come before "9". Items with equal numbers may
    // end up in either order.
    std::ranges::sort(list, {}, [&](const auto& item) { return NumberOf(std::invoke(idOf, item)); });
}

}  // namespace

// ---- The player ----------------------------------------------------------------------------------------------------

// Nobody reads the answer.
Tessel::MonadPtr<Tessel::None> BackendUser::CreatePlayer(const std::string& name, const std::string& uuid) {
    // Takes just the request out of what Prepare returns and leaves its player aside, so nothing
    // is accepted into the state, and no step runs.
    const Backend::CreatePlayer call{name, uuid};
    return std::make_shared<Net::Request<Tessel::None>>(
        _server.http, Prepare(call.route.path, call.route.flags, Net::Parser::WriteJSON(call)).request);
}

Answer<UpdatePlayerInfoResult> BackendUser::UpdatePlayerInfo(const std::string& name, const std::string& avatarId) {
    return Ask(Backend::UpdatePlayerInfo{name, avatarId});
}

Answer<RegisterDeviceIdResultData> BackendUser::RegisterDeviceId(const std::string& deviceId) {
    return Ask(Backend::RegisterDeviceId{deviceId});
}

Answer<GetPlayerProfileData> BackendUser::GetPlayerProfile(const std::string& targetOid) {
    return Ask(Backend::GetPlayerProfile{targetOid});
}

// ---- Heroes and teams ----------------------------------------------------------------------------------------------

// As the hero is known: once she has changed, it is another wish.
std::string BackendUser::TextOf(const std::string& heroId) const {
    // Find gives null for a hero the player doesn't have; the text is then empty and the wish
    // rests on the call alone.
    const auto* const hero = _player.MyHeroes().Find(heroId);
    return hero ? Net::Parser::WriteJSON(**hero) : "";
}

// Until an answer has come the hero is unchanged, so giving her 100 exp again is the same wish.
// Once she has been raised, her JSON differs and another 100 exp is a new one. The heroId and exp
// alone couldn't tell the two apart.
Answer<LevelUpHeroResult> BackendUser::LevelUpHero(const std::string& heroId, int exp) {
    return Ask(Backend::LevelUpHero{heroId, exp}, Reported(&IAnalytics::LogLevelUpHero, heroId), TextOf(heroId));
}

Answer<RankUpHeroResult> BackendUser::RankUpHero(const std::string& heroId) {
    return Ask(Backend::RankUpHero{heroId}, Reported(&IAnalytics::LogRankUpHero, heroId), TextOf(heroId));
}

Answer<SummonHeroResult> BackendUser::SummonHero(const std::string& itemId) {
    return Ask(Backend::SummonHero{itemId}, Reported(&IAnalytics::LogSummonHero, itemId));
}

Answer<SavePartiesResult> BackendUser::SaveParties(const std::map<int, Party>& parties) {
    return Ask(Backend::SaveParties{parties});
}

// ---- Quests --------------------------------------------------------------------------------------------------------

Answer<GetChaptersResult> BackendUser::GetChapters(ChapterCategory chapterCategory) {
    // The step gets the answer by reference and reorders it in place. If an id is no number it
    // throws before the state accepts anything, so neither the state nor the caller sees the list.
    return Ask(Backend::GetChapters{chapterCategory},
               [](auto& answer) { SortById(answer.Data.Chapters, &ChapterData::Id); });
}

Answer<GetQuestData, GetQuestMeta> BackendUser::GetChapterQuests(const std::string& chapterId) {
    return Ask(Backend::GetChapterQuests{chapterId},
               [](auto& answer) { SortById(answer.Data.QuestInfos, [](const auto& quest) { return quest->Id; }); });
}

Answer<GetLevelDataResult> BackendUser::GetLevelData(const std::string& levelId) {
    return Ask(Backend::GetLevelData{levelId}, [this](auto& answer) { ReadLevel(answer.Data); });
}

Answer<EnterQuestResult> BackendUser::EnterQuest(const std::string& questId, const Party& party, int partyIndex,
                                                 const std::optional<GuildAssistantsData>& assistant) {
    // Gathered now, in party order, because party is a reference that may be gone when the answer
    // comes; the step copies the finished list.
    std::vector<std::string> heroIds;
    for (const PartyMember& member : party) heroIds.push_back(member.HeroId);
    return Ask(Backend::EnterQuest{questId, party, partyIndex, assistant}, [=, this](auto& answer) {
        ReadLevel(answer.Data);
        _analytics.LogEnterQuest({_player, answer.Data, questId, heroIds});
    });
}

Answer<LeaveQuestData, LeaveQuestMeta> BackendUser::LeaveQuest(const std::string& questId,
                                                               const std::string& battleRecordId,
                                                               LeaveQuestResult result,
                                                               const std::vector<int>& chestPicks,
                                                               const QuestStatistic& stats) {
    // HMAC-SHA256 over battleRecordId, keyed with the server's secret, as Base64. While the secret
    // stays the same, so does the proof, and leaving the same battle again with the same arguments
    // gives the same body.
    const std::string proof = Engine::ToBase64(Engine::HmacSha256(_server.secret->Fetch().Bytes(), battleRecordId));
    return Ask(Backend::LeaveQuest{questId, battleRecordId, proof, result, chestPicks, stats},
               [=, this](const auto& answer) {
                   _analytics.LogLeaveQuest({_player, battleRecordId, stats, answer.Data, answer.Meta});
               });
}

Answer<RevivePlayerResult> BackendUser::RevivePlayer(int reviveCount) {
    return Ask(Backend::RevivePlayer{reviveCount}, Reported(&IAnalytics::LogRevivePlayer));
}

Answer<SetTutorialCompletedResult> BackendUser::SetTutorialCompleted(const std::string& flag, bool value) {
    return Ask(Backend::SetTutorialCompleted{flag, value});
}

Answer<TutorialSummonResult> BackendUser::TutorialSummon() {
    // Logged like a roll of a pack named "tutorial" that isn't big: the two values stand where
    // RollGashapon puts packId and isBigPack.
    return Ask(Backend::TutorialSummon(), Reported(&IAnalytics::LogRollGashapon, "tutorial", false));
}

}  // namespace Tavrin::Omber::Backend
