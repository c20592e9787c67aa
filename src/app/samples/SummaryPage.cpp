/*
 * Shows the summary after a quest with made-up gains for a player, four heroes and a handful of
 * finds. The data is put together first, then the panel is initialized, filled and brought in, in
 * this order. After that the routine goes on for good and gives the panel its scrolling update in
 * every frame.
 */
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "engine/scene/PartOf.h"
#include "quest/summary/QuestSummaryPanel.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber {

using namespace QuestSummary;
using Tessel::NextFrame;

namespace {

const PlayerSummaryViewData kPlayer{
    .PortraitKey = "h0001s3", .OldLevelProgress = 16.7, .NewLevelProgress = 17.62, .TotalExp = 320};
// Keyed by level. The player goes from 16.7 to 17.62, so the rows for 16 and 17 are the ones he
// passes through.
const PlayerSummaryViewData::ExpTable kExpOfLevel{{16, 6000}, {17, 6300}, {18, 6700}};

// Both asset keys come from the model: "h0001" gives "h0001s3_figure" and "h0001s3_UIOffset".
HeroSummaryViewData Hero(const std::string& model, double before, double after, int gain) {
    return {before, after, model + "s3_figure", model + "s3_UIOffset", gain, true};
}

// The first hero passes a whole level, from 17.6 to 18.08; the others stay within theirs, so both
// cases can be seen.
HeroRow Guests() {
    return {Hero("h0001", 17.6, 18.08, 240), Hero("h0002", 16.4, 16.8, 240), Hero("h0003", 15.2, 15.55, 240),
            Hero("h0006", 14.1, 14.35, 120)};
}

struct Find {
    const char* id;
    int count;
};
constexpr Find kFound[] = {{"108", 9}, {"102", 2}, {"110", 1}, {"109", 3}, {"111", 1}, {"112", 1}, {"1003", 30}};

}  // namespace

Tessel::Routine RunSummaryPage(Engine::App& app, Engine::SceneObject& page) {
    QuestReward reward;
    reward.Coin = 450;
    reward.Soul = 80;
    for (const Find& find : kFound) reward.DropItems.emplace_back(find.id, find.count);

    const PageStage stage(app);
    const GUI::PageServices& services = stage.Services();
    auto& info = PartOf<GUI::ItemInfo>(page, "ItemInfo");
    // Done before the panel gets it in its own Initialize below.
    info.Initialize();
    QuestSummaryPanel& panel = *page.Get<QuestSummaryPanel>();
    panel.Initialize(info, services.assets, services.audio, services.data.Items);
    panel.DisplayData(kPlayer, kExpOfLevel, Guests(), reward);
    co_yield panel.Enter();
    for (;; co_yield NextFrame) panel.ScrollngUpdate();
}

}  // namespace Tavrin::Omber
