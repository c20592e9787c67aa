#include "guild/common/MemberDisplay.h"

#include "engine/text/LocalizedText.h"

namespace Tavrin::Omber::GUI::Guild {

GuildMemberOnlineStatus GuildMemberOnlineStatus::Create(Engine::Ticks delta) {
    constexpr std::int64_t kPresentMinutes = 6;
    // A device whose clock is behind sees him in the future: he is here.
    const std::int64_t minutes = std::max<std::int64_t>(delta, 0) / Engine::kTicksPerSecond / 60;
    const std::int64_t hours = minutes / 60, days = hours / 24;
    const auto away = [](std::int64_t time, TimeScale scale) {
        return GuildMemberOnlineStatus{false, static_cast<std::uint32_t>(time), scale};
    };
    if (days >= 365) return away(days / 365, TimeScale::Years);
    if (days >= 30) return away(days / 30, TimeScale::Months);
    if (days >= 1) return away(days, TimeScale::Days);
    if (hours >= 1) return away(hours, TimeScale::Hours);
    GuildMemberOnlineStatus status = away(minutes, TimeScale::Minutes);
    status.Online = minutes < kPresentMinutes;
    return status;
}

Authority AuthorityOf(GuildPosition position) {
    switch (position) {
        case GuildPosition::Leader: return Authority::President;
        case GuildPosition::DeputyLeader: return Authority::VicePresident;
        default: return Authority::OrdinaryMember;
    }
}

std::string PortraitIdOf(const Engine::OrderedMap<std::string, AvatarData>& avatarTable, const std::string& avatarId) {
    const std::string usual = "default";
    const AvatarData* avatar = avatarTable.Find(avatarId);
    if (!avatar) avatar = avatarTable.Find(usual);
    return avatar ? avatar->Asset : usual;
}

void GuildLoginStatusSwitcherView::Fields(Engine::FieldVisitor& v) {
    v("_online", _online);
    v("_offline", _offline);
    v("_offlineLocalize", _offlineLocalize);
    v("_offlineTimeParam", _offlineTimeParam);
}

void GuildLoginStatusSwitcherView::DisableStatus() {
    _online->SetActive(false);
    _offline->SetActive(false);
}

void GuildLoginStatusSwitcherView::EnableStatusToOnline() {
    _online->SetActive(true);
    _offline->SetActive(false);
}

void GuildLoginStatusSwitcherView::EnableStatusToOffline(TimeScale timeScale, std::uint32_t time) {
    static constexpr const char* kTerms[] = {"Guild/offlineYear", "Guild/offlineMonth", "Guild/offlineDay",
                                             "Guild/offlineHour", "Guild/offlineMinute"};
    _online->SetActive(false);
    _offline->SetActive(true);
    _offlineLocalize->SetTerm(kTerms[static_cast<std::size_t>(timeScale)]);
    _offlineTimeParam->Set("time", std::to_string(time));
}

void AuthorityDecoratorSwitcher::Fields(Engine::FieldVisitor& v) {
    v("_presidentSimbol", _presidentSimbol);
    v("_vicePresdientSimbol", _vicePresdientSimbol);
}

void AuthorityDecoratorSwitcher::SwitchSimbolTo(Authority authority) {
    _presidentSimbol->SetActive(authority == Authority::President);
    _vicePresdientSimbol->SetActive(authority == Authority::VicePresident);
}

}  // namespace Tavrin::Omber::GUI::Guild
