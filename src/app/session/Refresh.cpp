#include "app/session/Refresh.h"

#include <algorithm>

#include "app/session/RunWithoutNetworkError.h"
#include "app/session/Session.h"
#include "app/session/SessionSteps.h"
#include "async/monads/ConcurrentMonad.h"
#include "data/backend/EventData.h"
#include "data/backend/SummonCalls.h"

namespace Tavrin::Omber {

using namespace Tessel;

namespace {

using Events = Backend::APIResponse<Backend::EventDataList>;

Job AskForChapters(Session& session) {
    return session.User().GetEventList("Chapter")->Then([&session](const Events& events) {
        session.Levels->RefreshChapterList(events.Data.EventList, session.User().Player().MyQuests());
    });
}

Job AskForSummons(Session& session) {
    return session.User().GetGashaponPacks()->Then(
        [&session](const Backend::APIResponse<Backend::GetGashaponPacksResult>& packs) {
            std::vector<GashaponPackInfo> inOrder = packs.Data.GashaponPacks;
            std::ranges::stable_sort(inOrder, {}, &GashaponPackInfo::Order);
            session.Gashapon.SetPacks(std::move(inOrder));
        });
}

Job AskForPointEvents(Session& session) {
    return session.User().GetEventList("RewardGroup")->Then([&session](const Events& events) {
        std::vector<Job> groups;
        for (const Backend::EventData& event : events.Data.EventList) {
            groups.push_back(session.User()
                                 .GetPointEventStatus(event.EffectValue)
                                 ->Then([&session, group = event.EffectValue](const auto& status) {
                                     session.PointEvents.SetRewardGroupStatus(group, status.Data.RewardStatusList);
                                 }));
        }
        return Monad::WhenAll(std::move(groups))->Then([](const auto&) {});
    });
}

}  // namespace

Job RefreshChapterList(Session& session) {
    return Step([&session]() -> Routine {
        const Common::BackGuard back(session.Device.Views.backButton, [] {});  // no question lies under the sign
        co_yield GUI::SendWithRetry([&session] { return AskForChapters(session); }, session.Device.Views.Sending());
    });
}

// One warning is enough, however many of them fail.
Job RefreshAll(Session& session, const SessionSteps& steps) {
    return RunWithoutNetworkError<None>(session.Device.Views.warning, [&session, &steps] {
        return Monad::WhenAll(AskForChapters(session), AskForSummons(session), AskForPointEvents(session))
            ->Then([&session, &steps](const auto&) { return steps.refreshTips(session); });
    });
}

}  // namespace Tavrin::Omber
