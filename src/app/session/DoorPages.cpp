#include "app/session/DoorPages.h"

#include "app/session/RunWithoutNetworkError.h"
#include "app/session/Session.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;

void DoorPage::Fields(FieldVisitor& v) {
    v("_text", _text);
    v("_choices", _choices);
}

MonadPtr<int> DoorPage::Choose(Session& session) {
    return Monad::Do<int>([this, &session](IReturn<int>& job) -> Routine {
        int chosen = -1;
        Connections connections;
        for (int i = 0; i < static_cast<int>(_choices.size()); ++i) {
            _choices[static_cast<std::size_t>(i)]->Clicked.Connect(connections, [&chosen, i] { chosen = i; });
        }
        const Common::BackGuard back(session.Device.Views.backButton,
                                     [&] { chosen = static_cast<int>(_choices.size()) - 1; });
        while (chosen < 0) co_yield NextFrame;
        job.Accept(chosen);
    });
}

Routine SummaryDoor::Resolve(Session& session, const GameplayArgs& quest, const QuestEndInfo& end,
                             Dunmore::IAssetSession&) {
    using Left = Backend::APIResponse<Backend::LeaveQuestData, Backend::LeaveQuestMeta>;
    session.Device.Audio().PlayMusic({.AudioKey = "music_result_loop"});
    const Left left = co_yield _RunWithoutNetworkError<Left>(session.Device.Views.warning, [&] {
        return session.User().LeaveQuest(quest.Quest->Id, quest.RecordId, end.BattleResult, end.ChestPicked,
                                         end.Statistic);
    });
    const QuestReward& reward = left.Data.Reward;
    _text->SetText(
        Format(Part<Localization>().TranslateOrTerm("Door/reward"), reward.ExpPlayer, reward.Coin, reward.Soul));
    co_yield Choose(session);
}

}  // namespace Tavrin::Omber
