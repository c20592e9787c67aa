#pragma once

#include "data/player/IPlayer.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/ShowLevelUpPanel.h"

namespace Tavrin::Omber::GUI {

// What a page with rewards has to show them.
class IRewardView : public IShowLevelUpView {
public:
    // A chest opens; until the player has taken what was in it.
    virtual Tessel::Routine DisplayTreasureContent(ItemPack items) = 0;
};

// Asks the server for a reward, as often as it takes. Then the chest opens, if it is one, and the player hears of the
// level that he has reached with it. The same claim is never paid twice, so it may be sent again after a lost answer.
template <class Make, class T = typename std::invoke_result_t<Make&>::element_type::Type>
Tessel::MonadPtr<T> ClaimReward(const PageServices& services, IRewardView& view, bool isTreasure, Make makeRequest) {
    return Tessel::Monad::Do<T>(
        [&services, &view, isTreasure, makeRequest](Tessel::IReturn<T>& ret) -> Tessel::Routine {
            const IPlayer& player = services.user.Player();
            const int levelBefore = player.Level();
            const T claimed = co_yield services.Send(makeRequest);
            if (isTreasure && !claimed.Data.DeltaItems.empty())
                co_yield view.DisplayTreasureContent(claimed.Data.DeltaItems);
            if (player.Level() > levelBefore) co_yield view.ShowLevelUp(levelBefore, player.Level());
            ret.Accept(claimed);
        });
}

}  // namespace Tavrin::Omber::GUI
