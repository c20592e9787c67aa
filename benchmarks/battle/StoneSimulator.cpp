#include "battle/model/stones/StoneSimulator.h"

#include "Ratio.h"
#include "battle/model/stones/StonePanel.h"

using namespace BattleModel;

// Choosing an erase for the player, on a board that wasn't seen before, against carrying one out.
RATIO(board_search) {
    Random random(1);
    StoneSimulator search(random);
    search.SetDefaultScore();
    search.Depth = StoneSimulator::AI_SEARCH_DEPTH;
    search.Round = 1;
    StonePanel panel(std::make_unique<StoneGenerator>(random));
    return CostRatio(
        [&] {
            search.ResetCacheTable();
            search.SetRandomBoard();
            search.Simulate();
        },
        [&] {
            panel.Erase(0, 2, 2, 2);
            panel.PushResultSet();
            panel.NextChangeResult();
        });
}
