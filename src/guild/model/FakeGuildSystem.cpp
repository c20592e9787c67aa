#include "guild/model/FakeGuildSystem.h"

#include "data/design/GameData.h"
#include "data/player/IPlayer.h"
#include "engine/core/Clock.h"
#include "engine/math/Random.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber::GUI::Guild {

using namespace GuildErrorCodeString;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

namespace {

constexpr GuildExchangeRateData kExchangeRate{0.5f, 0.8f};
// The ids of what guilds sell, from the first to the last of each kind.
constexpr std::pair<int, int> kGoods[] = {{100, 129}, {201, 205}, {211, 215}, {221, 225},
                                          {233, 239}, {241, 247}, {251, 253}, {311, 320}};

[[noreturn]] void Refuse(const char* code, const char* description) {
    throw Engine::Exception(
        std::make_shared<const Net::RequestException>(std::make_shared<const Net::RequestError>(code, description)));
}

// Runs the work when somebody runs the monad. What it refuses is the monad's error.
template <class F, class T = std::invoke_result_t<F&>>
Tessel::MonadPtr<T> Do(F work) {
    return Tessel::Monad::Do<T>([work](IReturn<T>& result) mutable -> Routine {
        bool isDone = false;
        try {
            result.Accept(work());
            isDone = true;
        } catch (...) {
            result.Fail(Engine::CurrentError());
        }
        if (isDone) co_yield Tessel::NextFrame;
    });
}

}  // namespace

FakeGuildSystem::FakePlayerData::FakePlayerData(const IPlayer& player, Person detail)
    : CoinCount(player.Coin()), RingCount(player.Ring()), DetailData(std::move(detail)), _heroes(player.MyHeroes()) {}

void FakeGuildSystem::FakePlayerData::SetGuildId(const std::string& value) {
    if (DetailData->Member.GuildId == value) return;
    DetailData->Member.GuildId = value;
    _guildChanged.Raise(value.empty() ? std::nullopt : std::optional(value));
}

// ---- A world made by chance ----------------------------------------------------------------------------------------

FakeGuildSystem::FakeGuildSystem(const IPlayer& player, const GameData& gameData, Engine::Random& random,
                                 const Engine::Clock& clock)
    : _gameData(gameData), _random(random), _clock(clock) {
    for (int i = 0; i < 100; ++i) _guilds.push_back(CreateGuildData(i));
    for (int i = Uniform(10, 49); i > 0; --i) _applicants.push_back(CreatePlayerData());

    const auto own = std::make_shared<FakePlayerDetailData>();
    std::vector<Team> teams;
    player.LoadTeamToBuffer(teams);
    const Team team = teams.empty() ? Team() : teams[0];
    for (std::size_t i = 0; i < 3; ++i) {
        own->Team.push_back(i < team.size() ? team[i] : HeroForInspect::MyEmptyHero());
    }
    own->Assistant = team.size() > 3 ? team[3] : HeroForInspect::MyEmptyHero();
    GuildMemberData& member = own->Member;
    member.AvatarId = player.AvatarId();
    member.MemberId = player.ObjectId();
    member.Name = player.Name();
    member.Level = player.Level();
    member.GuildAssistant = HeroForInspect::MyEmptyHero();
    member.Summary = "I only came for the soup.";
    member.CompletedMissionsCount = Uniform(0, 49'999);
    member.DailyAccumulatePrestige = Uniform(100, 4'999);
    member.LastUpdated = _clock.LocalNow();
    _player = std::make_shared<FakePlayerData>(player, own);
    _player->MedalCount = Uniform(10'000, 29'999);
    _playerData = std::make_shared<GuildPlayerData>(_player, own->Member);
    _allPlayers.push_back(own);
    _store = CreateStoreData();
}

int FakeGuildSystem::Uniform(int least, int most) { return _random.Range(least, most + 1); }

std::vector<SharedHero> FakeGuildSystem::CreateRandomTeam(int count) {
    std::vector<std::string> pool;
    for (const auto& [id, hero] : _gameData.Heroes) {
        if (pool.size() < 15 && id != "11" && !HeroEntity::IsEmptyHeroId(id) && !hero.DefaultSkillForRank.empty()) {
            pool.push_back(id);
        }
    }
    std::vector<SharedHero> team;
    for (int i = 0; i < count; ++i) {
        if (pool.empty()) {
            team.push_back(HeroForInspect::GuestEmptyHero());
            continue;
        }
        const auto at = pool.begin() + Uniform(0, static_cast<int>(pool.size()) - 1);
        HeroEntity hero(*at, Uniform(1, 29), 0, Uniform(1, 5), 0);
        for (const auto& [skillSet, character] : _gameData.Heroes.At(*at).Skills) hero.SkillIds.push_back(skillSet);
        const int sets = static_cast<int>(hero.SkillIds.size());
        const std::string used = sets == 0 ? "" : hero.SkillIds[static_cast<std::size_t>(Uniform(0, sets - 1))];
        team.push_back(HeroForInspect::CreateByGuestHero(std::make_shared<const HeroEntity>(hero), used));
        pool.erase(at);
    }
    return team;
}

FakeGuildSystem::Person FakeGuildSystem::CreatePlayerData() {
    const auto person = std::make_shared<FakePlayerDetailData>();
    std::vector<SharedHero> team = CreateRandomTeam(5);
    GuildMemberData& member = person->Member;
    const std::string number = std::to_string(_playersCount++);
    member.MemberId = "member" + number;
    member.AvatarId = std::to_string(Uniform(1, 29));
    member.Name = AnyOf(_memberFakeNames) + number;
    member.Level = Uniform(1, 99);
    member.Prestige = Uniform(0, 499'999);
    member.GuildAssistant = team[4];
    member.Summary = "今天也是傍晚。";
    member.CompletedMissionsCount = Uniform(0, 49'999);
    member.CumulativeCoinDonation = Uniform(0, 49'999);
    member.CumulativeRingDonation = Uniform(0, 49'999);
    member.DailyAccumulatePrestige = Uniform(100, 4'999);
    const std::int64_t away = Uniform(1, 99) * 3600 + Uniform(1, 49) * 60 + Uniform(1, 49);
    member.LastUpdated = _clock.LocalNow() - away * Engine::kTicksPerSecond;
    person->Assistant = team[3];
    team.resize(3);
    person->Team = team;
    _allPlayers.push_back(person);
    return person;
}

FakeGuildSystem::Guild FakeGuildSystem::CreateGuildData(int index) {
    const auto guild = std::make_shared<FakeGuildDetailData>();
    const std::string number = std::to_string(index);
    GuildInfoData& info = guild->Data.GuildInfo;
    info.GuildId = "guild" + number;
    info.Name = AnyOf(_guildFakeNames) + number;
    info.Level = Uniform(1, std::max(1, static_cast<int>(_gameData.GuildLevels.size()) - 1));
    info.Description =
        "歡迎來我們的" + info.Name + "公會喔，需常上，聊天群：" + std::to_string(Uniform(1'000'000, 8'999'999)) + "！";
    info.MemberLimit = Uniform(1, 99);
    info.MemberCount = Uniform(1, info.MemberLimit);
    info.JoinNeedApproval = Uniform(1, 99) % 2 == 0;
    info.TimeCreated = _clock.LocalNow();
    guild->Data.Coin = guild->Data.Ring = Uniform(1, 99);
    guild->Data.Announcement = "Test for guild " + number;
    guild->Data.CompleteMissionsCount = Uniform(1, 4'999);
    guild->Data.InviteCode = number;
    for (int i = 0; i < info.MemberCount; ++i) {
        const Person member = CreatePlayerData();
        member->Member.GuildId = info.GuildId;
        member->Member.Position = i == 0   ? GuildPosition::Leader
                                  : i == 1 ? GuildPosition::DeputyLeader
                                           : GuildPosition::Member;
        guild->Members.push_back(member);
    }
    return guild;
}

GuildStoreData FakeGuildSystem::CreateStoreData() {
    GuildStoreData store;
    store.UpdatedAt = _clock.LocalNow();
    store.ExpiredAt = store.UpdatedAt + 180 * Engine::kTicksPerSecond;
    std::vector<std::string> items;
    for (const auto& [first, last] : kGoods) {
        for (int id = first; id <= last; ++id) {
            if (_gameData.Items.Contains(std::to_string(id))) items.push_back(std::to_string(id));
        }
    }
    for (int shelf = 0; shelf < 6; ++shelf) {
        GuildItemData& item = store.Items.emplace_back();
        item.ShelfNo = shelf;
        if (!items.empty()) item.ItemId = AnyOf(items);
        item.ItemCount = 1;
        item.Price = shelf == 0 ? 0 : Uniform(300 * shelf, 300 * shelf + 299);
        item.InStock = item.IsAvailable = true;
    }
    return store;
}

// ---- Questions -----------------------------------------------------------------------------------------------------

FakeGuildSystem::FakeGuildDetailData& FakeGuildSystem::Own() const {
    if (!_ownGuild) Refuse(DO_NOT_HAVE_GUILD, "You don't have guild.");
    return *_ownGuild;
}

FakeGuildSystem::Person FakeGuildSystem::MemberOf(const std::string& memberId) const {
    for (const Person& person : Own().Members) {
        if (person->Member.MemberId == memberId) return person;
    }
    Refuse(MEMBER_NOT_FOUND, "The required member is not found.");
}

std::vector<GuildInfoData> FakeGuildSystem::AllGuilds() const {
    std::vector<GuildInfoData> all;
    for (const Guild& guild : _guilds) all.push_back(guild->Data.GuildInfo);
    return all;
}

std::vector<GuildMemberData> FakeGuildSystem::AllMembers() const {
    std::vector<GuildMemberData> all;
    for (const Person& person : Own().Members) all.push_back(person->Member);
    return all;
}

std::vector<GuildApplicantData> FakeGuildSystem::AllApplicants() const {
    Own();
    std::vector<GuildApplicantData> all;
    for (const Person& person : _applicants) {
        all.push_back({person->Member, person->Member.MemberId});
    }
    return all;
}

bool FakeGuildSystem::CanLevelUp() const {
    if (!_ownGuild || _player->DetailData->Member.Position != GuildPosition::Leader || _ownGuild->LevelUpgradeChecked) {
        return false;
    }
    const GuildData& guild = _ownGuild->Data;
    const GuildLevelData* const row = _gameData.GuildLevels.Find(guild.GuildInfo.Level);
    return row && guild.Coin >= row->MaintainCoin && guild.Ring >= row->MaintainRing &&
           guild.CompleteMissionsCount >= row->UpgradeMission;
}

Tessel::MonadPtr<int> FakeGuildSystem::GetPartialNumberOfGuilds(const std::string&) {
    return Do([this] { return static_cast<int>(_guilds.size()); });
}
Tessel::MonadPtr<std::vector<GuildInfoData>> FakeGuildSystem::GetGuilds(int startIndex, int amount,
                                                                        const std::string&) {
    return Do([=, this] { return Slice(AllGuilds(), startIndex, amount); });
}
Tessel::MonadPtr<GuildData> FakeGuildSystem::GetInvolvingGuild() {
    return Do([this] {
        Own().Data.CanLevelUp = CanLevelUp();
        return Own().Data;
    });
}
Tessel::MonadPtr<std::vector<GuildMemberData>> FakeGuildSystem::GetInvolvingGuildMembers(int startIndex, int amount) {
    return Do([=, this] {
        std::vector<GuildMemberData> members = AllMembers();
        // Of equals, here the one who has been away longest comes first.
        for (GuildMemberData& member : members) member.LastUpdated = -member.LastUpdated;
        SortMembers(members, _player->OID());
        for (GuildMemberData& member : members) member.LastUpdated = -member.LastUpdated;
        return Slice(members, startIndex, amount);
    });
}
Tessel::MonadPtr<GuildMemberData> FakeGuildSystem::GetInvolvingGuildMember(const std::string& memberId) {
    return Do([=, this] { return MemberOf(memberId)->Member; });
}
Tessel::MonadPtr<int> FakeGuildSystem::GetInvolvingGuildNumberOfApplicants() {
    return Do([this] { return static_cast<int>(AllApplicants().size()); });
}
Tessel::MonadPtr<std::vector<GuildApplicantData>> FakeGuildSystem::GetInvolvingGuildApplicants(int startIndex,
                                                                                               int amount) {
    return Do([=, this] { return Slice(AllApplicants(), startIndex, amount); });
}
Tessel::MonadPtr<std::shared_ptr<const GuildPlayerData>> FakeGuildSystem::GetPlayerData() {
    return Do([this]() -> std::shared_ptr<const GuildPlayerData> {
        _playerData->MemberData = _ownGuild ? std::optional(_player->DetailData->Member) : std::nullopt;
        return _playerData;
    });
}
Tessel::MonadPtr<GuildStatusData> FakeGuildSystem::GetGuildStatus(const std::string&) {
    return Do([this]() -> GuildStatusData {
        const SharedHero& assistant = _player->DetailData->Member.GuildAssistant;
        return {{.CanLevelUp = CanLevelUp(),
                 .HaveFreeItem = GuildUtility::CheckFreeItemInStock(_store),
                 .FirstEnterGuild = false,
                 .FirstSetAssistant = (!assistant || assistant->Hero->IsEmpty()) && !_isSetGuildAssistant},
                _ownGuild != nullptr};
    });
}
Tessel::MonadPtr<GuildExchangeRateData> FakeGuildSystem::GetGuildExchangeRate() {
    return Do([] { return kExchangeRate; });
}
Tessel::MonadPtr<PlayerProfileData> FakeGuildSystem::GetOtherPlayerProfileData(const std::string& playerId) {
    return Do([=, this] {
        const auto person =
            std::ranges::find(_allPlayers, playerId, [](const Person& one) { return one->Member.MemberId; });
        if (person == _allPlayers.end()) Refuse(MEMBER_NOT_FOUND, "The required member is not found.");
        const GuildMemberData& member = (*person)->Member;
        std::string guildName;
        for (const Guild& guild : _guilds) {
            if (guild->Data.GuildInfo.GuildId == member.GuildId) guildName = guild->Data.GuildInfo.Name;
        }
        return PlayerProfileData{member, member, member.MemberId, guildName, (*person)->Team, (*person)->Assistant};
    });
}
Tessel::MonadPtr<GuildStoreData> FakeGuildSystem::GetGuildStore() {
    return Do([this] {
        const int level = Own().Data.GuildInfo.Level;
        if (_clock.LocalNow() >= _store.ExpiredAt) _store = CreateStoreData();
        for (std::size_t i = 3; i < _store.Items.size(); ++i) {
            _store.Items[i].IsAvailable = level >= GuildUtility::GetItemAvailableLevel(static_cast<int>(i));
        }
        return _store;
    });
}

// ---- Changes -------------------------------------------------------------------------------------------------------

JoinGuildOperationResult FakeGuildSystem::JoinGuild(const std::string& key, bool byCode, bool isCancel) {
    if (_ownGuild) Refuse(ALREADY_HAVE_GUILD, "You already have the guild.");
    if (key.empty()) Refuse("#UNEXPECTED_OPERATION#", "This operation is unexpected.");
    const auto found = std::ranges::find(_guilds, key, [byCode](const Guild& one) {
        return byCode ? one->Data.InviteCode : one->Data.GuildInfo.GuildId;
    });
    if (found == _guilds.end()) {
        if (byCode) Refuse(INVITE_CODE_NOT_FOUND, "The invite code you entered is not found.");
        Refuse(GUILD_NOT_FOUND, "The required guild is not found.");
    }
    const Guild guild = *found;
    GuildInfoData& info = guild->Data.GuildInfo;
    if (!byCode && info.JoinRequested != isCancel) Refuse("#UNEXPECTED_OPERATION#", "This operation is unexpected.");
    if (isCancel || info.JoinNeedApproval) {
        info.JoinRequested = !isCancel;
        return {false, AllGuilds(), std::nullopt};
    }
    if (info.MemberCount >= info.MemberLimit) {
        Refuse(REACH_MAX_GUILD_MEMBERS, "The guild reaches the max guild members status.");
    }
    ++info.MemberCount;
    _ownGuild = guild;
    _player->DetailData->Member.Position = GuildPosition::Member;
    guild->Members.push_back(_player->DetailData);
    _player->SetGuildId(info.GuildId);
    return {true, std::nullopt, guild->Data};
}

Tessel::MonadPtr<JoinGuildOperationResult> FakeGuildSystem::SendInvitationCode(const std::string& code,
                                                                               const std::string&) {
    return Do([=, this] { return JoinGuild(code, true, false); });
}
Tessel::MonadPtr<JoinGuildOperationResult> FakeGuildSystem::RequestApplication(const std::string& guildId,
                                                                               const std::string&) {
    return Do([=, this] { return JoinGuild(guildId, false, false); });
}
Tessel::MonadPtr<JoinGuildOperationResult> FakeGuildSystem::WithdrawApplication(const std::string& guildId,
                                                                                const std::string&) {
    return Do([=, this] { return JoinGuild(guildId, false, true); });
}

Tessel::MonadPtr<None> FakeGuildSystem::CreateGuild(const std::string& name, const std::string&) {
    return Do([=, this] {
        for (const Guild& guild : _guilds) {
            if (guild->Data.GuildInfo.Name == name) Refuse(GUILD_NAME_DUP, "The guild name is duplicate.");
        }
        const Guild guild = CreateGuildData(static_cast<int>(_guilds.size()));
        GuildInfoData& info = guild->Data.GuildInfo;
        info.MemberCount = info.Level = 1;
        info.MemberLimit = Uniform(20, 49);
        info.Name = name;
        guild->Members = {_player->DetailData};
        _guilds.push_back(guild);
        _ownGuild = guild;
        _player->DetailData->Member.Position = GuildPosition::Leader;
        _player->SetGuildId(info.GuildId);
        return None();
    });
}

Tessel::MonadPtr<std::vector<GuildInfoData>> FakeGuildSystem::QuitGuild(const std::string&) {
    return Do([this] {
        FakeGuildDetailData& guild = Own();
        std::erase(guild.Members, _player->DetailData);
        --guild.Data.GuildInfo.MemberCount;
        _ownGuild.reset();
        _player->DetailData->Member.Prestige /= 2;
        _player->SetGuildId("");
        return AllGuilds();
    });
}

Tessel::MonadPtr<std::vector<GuildMemberData>> FakeGuildSystem::KickGuildMember(const std::string& memberId) {
    return Do([=, this] {
        const Person member = MemberOf(memberId);
        if (!GuildPermission::CheckKickGuildMemberPermission(static_cast<int>(_player->DetailData->Member.Position),
                                                             static_cast<int>(member->Member.Position))) {
            Refuse(NO_PERMISSION, "Your don't have the permission to do this.");
        }
        std::erase(Own().Members, member);
        --Own().Data.GuildInfo.MemberCount;
        member->Member.GuildId.clear();
        return AllMembers();
    });
}

Tessel::MonadPtr<std::vector<GuildMemberData>> FakeGuildSystem::AssignGuildMember(const std::string& memberId,
                                                                                  GuildPosition position) {
    return Do([=, this] {
        const Person member = MemberOf(memberId);
        if (_player->DetailData->Member.Position != GuildPosition::Leader) {
            Refuse(NO_PERMISSION, "Your don't have the permission to do this.");
        }
        member->Member.Position = position;
        return AllMembers();
    });
}

void FakeGuildSystem::Approve(const std::string& applicantId, bool isApprove) {
    GuildInfoData& info = Own().Data.GuildInfo;
    const auto applicant =
        std::ranges::find(_applicants, applicantId, [](const Person& one) { return one->Member.MemberId; });
    if (applicant == _applicants.end()) Refuse(APPLICANT_NOT_FOUND, "The required applicant is not found.");
    if (isApprove) {
        if (info.MemberCount >= info.MemberLimit) {
            Refuse(REACH_MAX_GUILD_MEMBERS, "The guild reaches the max guild members status.");
        }
        (*applicant)->Member.GuildId = info.GuildId;
        _ownGuild->Members.push_back(*applicant);
        ++info.MemberCount;
    }
    _applicants.erase(applicant);
}

Tessel::MonadPtr<std::vector<GuildApplicantData>> FakeGuildSystem::ApproveGuildApplication(
    const std::string& applicantId, bool isApprove) {
    return Do([=, this] {
        Approve(applicantId, isApprove);
        return AllApplicants();
    });
}

Tessel::MonadPtr<std::vector<GuildApplicantData>> FakeGuildSystem::UpdateGuildAutoAcceptApplicationsSetting(
    bool isAutoAccepted) {
    return Do([=, this] {
        GuildInfoData& info = Own().Data.GuildInfo;
        info.JoinNeedApproval = !isAutoAccepted;
        while (isAutoAccepted && !_applicants.empty() && info.MemberCount < info.MemberLimit) {
            Approve(std::string(_applicants[0]->Member.MemberId), true);
        }
        return AllApplicants();
    });
}

Tessel::MonadPtr<None> FakeGuildSystem::UpdateGuildDescription(const std::string& description) {
    return Do([=, this] {
        Own().Data.GuildInfo.Description = description;
        return None();
    });
}
Tessel::MonadPtr<None> FakeGuildSystem::UpdateGuildAnnouncement(const std::string& announcement) {
    return Do([=, this] {
        Own().Data.Announcement = announcement;
        return None();
    });
}

Tessel::MonadPtr<GuildData> FakeGuildSystem::LevelUpGuild() {
    return Do([this] {
        GuildData& guild = Own().Data;
        const GuildLevelData* const row = _gameData.GuildLevels.Find(guild.GuildInfo.Level);
        if (!row || !_gameData.GuildLevels.Contains(guild.GuildInfo.Level + 1)) {
            Refuse(REACH_MAX_GUILD_LEVEL, "The guild reaches the max level.");
        }
        if (guild.Coin < row->UpgradeCoin) Refuse(INSUFFICIENT_CURRENCY, "You don't have enough coins.");
        if (guild.Ring < row->UpgradeRing) Refuse(INSUFFICIENT_CURRENCY, "You don't have enough rings.");
        if (guild.CompleteMissionsCount < row->UpgradeMission) {
            Refuse(INSUFFICIENT_CURRENCY, "Your guild don't have enough completed missions.");
        }
        guild.Coin -= row->UpgradeCoin;
        guild.Ring -= row->UpgradeRing;
        guild.CompleteMissionsCount -= row->UpgradeMission;
        _ownGuild->LevelUpgradeChecked = false;
        ++guild.GuildInfo.Level;
        return guild;
    });
}

Tessel::MonadPtr<None> FakeGuildSystem::DonateGuild(int coin, int ring) {
    return Do([=, this] {
        GuildData& guild = Own().Data;
        if (_player->CoinCount < coin) Refuse(INSUFFICIENT_CURRENCY, "You don't have enough coins.");
        if (_player->RingCount < ring) Refuse(INSUFFICIENT_CURRENCY, "You don't have enough rings.");
        GuildMemberData& member = _player->DetailData->Member;
        _player->CoinCount -= coin;
        _player->RingCount -= ring;
        guild.Coin += coin;
        guild.Ring += ring;
        member.CumulativeCoinDonation += coin;
        member.CumulativeRingDonation += ring;
        member.Prestige += static_cast<int>(static_cast<float>(coin) * kExchangeRate.CoinToPrestige);
        member.Prestige += static_cast<int>(static_cast<float>(ring) * kExchangeRate.RingToPrestige);
        return None();
    });
}

Tessel::MonadPtr<None> FakeGuildSystem::UpdatePlayerAssistant(const SharedHero& assistant) {
    return Do([=, this] {
        _isSetGuildAssistant = true;
        _player->DetailData->Member.GuildAssistant = assistant;
        return None();
    });
}
Tessel::MonadPtr<None> FakeGuildSystem::UpdatePlayerSummary(const std::string& summary) {
    return Do([=, this] {
        _player->DetailData->Member.Summary = summary;
        return None();
    });
}
Tessel::MonadPtr<None> FakeGuildSystem::ClearGuildUpgradeHint() {
    return Do([this] {
        Own().LevelUpgradeChecked = true;
        return None();
    });
}

Tessel::MonadPtr<BuyItemData> FakeGuildSystem::BuyGuildStoreItem(int shelfNo) {
    return Do([=, this] {
        if (_clock.LocalNow() >= _store.ExpiredAt) Refuse(BUY_ITEM_EXPIRED, "The required item is expired.");
        const auto item = std::ranges::find(_store.Items, shelfNo, &GuildItemData::ShelfNo);
        if (item == _store.Items.end()) Refuse("BUY_ITEM_OUT_OF_RANGE", "The required item is not found.");
        if (!item->InStock) Refuse(BUY_ITEM_OUT_OF_STOCK, "The required item is out of stock.");
        _player->MedalCount -= item->Price;
        item->InStock = false;
        BuyItemData bought;
        bought.BoughtItems.Add(item->ItemId, ItemEntity(item->ItemId, item->ItemCount));
        bought.StoreData = _store;
        return bought;
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
