#pragma once

#include <optional>
#include <vector>

#include "async/monads/Monad.h"
#include "data/design/DesignRecords.h"
#include "engine/core/Signal.h"
#include "guild/common/GuildUtility.h"
#include "ui/shell/HeroViewData.h"

namespace Tavrin::Omber::GUI {
class ISkillSetSelectorView;
}

namespace Tavrin::Omber::GUI::Guild {

class IGuildDonatePopupView;

// From this prestige on nobody gives any more.
inline constexpr int DONATION_LIMIT = 80'000'000;

// How the guild thinks of the player, and what he has given it.
struct GuildAssistantViewData {
    bool IsMember = false;
    int PrestigeLevel = 0, CurrentPrestige = 0, PrestigeToNextLevelUp = 0;
    int DonatedMoney = 0, DonatedRing = 0;
    int PrestigeEarned = 0;  // today
    int MissionLevelMax = 0;

    bool CanDonate() const { return IsMember && CurrentPrestige < DONATION_LIMIT; }
    static GuildAssistantViewData FromModelData(const GuildUtility::PrestigeLevels& prestigeLevelTable,
                                                const GuildPlayerData& data, const GuildInfoData& guild);
};

// The page of what one gives to the guild, and whom one lends.
class IGuildAssistantView {
public:
    virtual ~IGuildAssistantView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;

    Engine::Signal<int> OnHeroClicked;  // by his card
    Engine::Signal<> OnCoinPlusBtnClicked, OnRingPlusBtnClicked, OnLeaveGuildBtnClicked;

    // Whoever has no guild sees his prestige, and nothing to press.
    virtual void SetAssistantViewData(const GuildAssistantViewData& data) = 0;
    virtual void SetHeroDataList(std::vector<std::optional<HeroViewData>> heroes) = 0;
    // His card after a change.
    virtual void UpdateHeroData(int index, const HeroViewData& hero) = 0;
    // Who is lent; -1 is nobody.
    virtual void HighlightHero(int index) = 0;
    virtual void ShowHeroScrollLockSign() = 0;
    virtual void SetAssistantImg(const HeroViewData& hero) = 0;
    virtual void ClearAssistantImg() = 0;
    virtual ISkillSetSelectorView& SkillSets() = 0;
    virtual IGuildDonatePopupView& Donation() = 0;

    // Whether he really leaves. The last one closes the guild behind him.
    virtual Tessel::MonadPtr<bool> DisplayLeaveGuildCheckPanel(bool isGuildMemberCountEnough) = 0;
};

}  // namespace Tavrin::Omber::GUI::Guild
