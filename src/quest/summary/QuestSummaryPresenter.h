#pragma once

#include <array>
#include <functional>

#include "data/backend/Call.h"
#include "data/backend/QuestCalls.h"
#include "data/design/DesignRecords.h"
#include "data/player/QuestInfo.h"
#include "quest/summary/SummaryViewData.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/SendWithRetry.h"

namespace Tavrin::Omber {
class IPlayer;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::QuestSummary {

// The four places of the team: gold, black, white and the assistant's.
using HeroRow = std::array<std::optional<HeroSummaryViewData>, 4>;

class QuestSummaryView {
public:
    virtual ~QuestSummaryView() = default;

    virtual void DisplayData(const PlayerSummaryViewData& playerData,
                             const PlayerSummaryViewData::ExpTable& playerExpTable, const HeroRow& heroes,
                             const QuestReward& reward) = 0;
    // Until all that the quest has brought was shown.
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // In each frame in which the player may look around.
    virtual void ScrollngUpdate() = 0;

    Engine::Signal<> OnLeaveButtonClicked;
};

// What a won quest has changed for the menus.
struct QuestSummaryResult {
    int NewUnlockRegion = 0;
};

// Tells the server that a quest was won, and then the player what that brings.
class QuestSummaryPresenter {
public:
    using LeaveQuestAnswer = Backend::APIResponse<Backend::LeaveQuestData, Backend::LeaveQuestMeta>;
    using LeaveQuest = std::function<Tessel::MonadPtr<LeaveQuestAnswer>()>;

    // All outlive it.
    struct Services {
        QuestSummaryView& view;
        const IPlayer& player;
        const HeroTable& heroTable;
        const PlayerSummaryViewData::ExpTable& playerExpTable;
        const Engine::OrderedMap<std::string, AvatarData>& avatarTable;
        Common::Audio::IAudioManagerPresenter& audioPresenter;
        Common::IBackButtonRegister& backButtonRegister;
        GUI::SendPolicy sending;
    };

    // `leaveQuest` sends the win.
    QuestSummaryPresenter(Services services, LeaveQuest leaveQuest, QuestSubTitle subTitle)
        : _services(std::move(services)), _leaveQuest(std::move(leaveQuest)), _subTitle(subTitle) {}

    // Until the player goes on. The result is there as soon as the server has accepted the win; of one that it refuses
    // nothing is shown, and the routine fails.
    Tessel::Routine Run(Tessel::IReturn<QuestSummaryResult>& result);

private:
    struct PlayerBefore {
        int level, exp;
    };

    Tessel::Routine Show(LeaveQuestAnswer answer, PlayerBefore before);
    Tessel::Routine PlayResultMusic();
    PlayerSummaryViewData PlayerRow(PlayerBefore before) const;
    HeroRow HeroesOf(const LeaveQuestAnswer& answer) const;

    const Services _services;
    const LeaveQuest _leaveQuest;
    const QuestSubTitle _subTitle;
};

}  // namespace Tavrin::Omber::QuestSummary
