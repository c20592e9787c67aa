#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "data/design/DesignRecords.h"
#include "engine/scene/PartOf.h"
#include "engine/ui/Button.h"
#include "engine/ui/PointerEvents.h"
#include "ui/shell/AmountPopup.h"
#include "ui/shell/HeroSelectionScroll.h"
#include "ui/shell/ItemFigure.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/ItemPopup.h"
#include "ui/shell/SyncRows.h"

namespace Tavrin::Omber {

using namespace GUI;
using BattleModel::StoneType;
using Tessel::Routine;

namespace {

HeroViewData Hero(const std::string& model, StoneType type, int level, int rank) {
    return {.HeroId = model,
            .Summoned = level > 0,
            .Type = type,
            .Level = level,
            .Rank = rank,
            .HeroNameKey = "CharacterName/" + model,
            .CardKey = model + "s" + std::to_string(std::max(rank, 3)),
            .TotemMidKey = model + "_M"};
}

HeroViewData Missing(const std::string& model, int have, int need) {
    HeroViewData hero = Hero(model, StoneType::None, 0, 3);
    hero.SoulStoneCount = have;
    hero.SoulStoneRequiredToSummon = need;
    return hero;
}

std::vector<std::optional<HeroViewData>> Heroes() {
    std::vector<std::optional<HeroViewData>> heroes{Hero("h0001", StoneType::Gold, 17, 3),
                                                    Hero("h0002", StoneType::Black, 16, 4),
                                                    Hero("h0003", StoneType::White, 15, 1),
                                                    Hero("h0006", StoneType::Black, 14, 5),
                                                    Hero("h0004", StoneType::Gold, 12, 2),
                                                    Missing("h0005", 80, 80),
                                                    Missing("h0007", 26, 40),
                                                    Missing("h0008", 0, 40)};
    heroes[0]->HasTip = true;
    heroes[1]->OwnerPlayerName = "Wren";
    heroes.emplace_back();
    return heroes;
}

const ItemData kItems[] = {{.Id = "100", .Rank = 2, .IconKey = "keepsake_h0001"},
                           {.Id = "108", .Rank = 1, .IconKey = "candle"},
                           {.Id = "109", .Rank = 2, .IconKey = "thread"},
                           {.Id = "111", .Rank = 4, .IconKey = "inkpot"},
                           {.Id = "112", .Rank = 5, .IconKey = "bell"}};

Routine Tell(ItemPopup& popup, const ItemFigureViewData& item) {
    return popup.Show(item.NameKey, item.DescriptionKey, item.IconKey, item.Rank);
}

}  // namespace

Routine RunFiguresPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    InitializeParts(page, stage.Services());
    auto& heroes = PartOf<HeroSelectionScroll>(page, "Heroes");
    heroes.DisplayCards(Heroes());
    Engine::Connections connections;
    heroes.OnClickCard.Connect(connections, [&heroes](int index) { heroes.MarkUsing({index}); });

    auto& info = PartOf<ItemInfo>(page, "ItemInfo");
    info.Initialize();
    auto& popup = PartOf<ItemPopup>(page, "ItemPopup");
    RowPool<ItemFigure> figures{&PartOf<ItemFigure>(page, "Items/Item"), {}};
    SyncRows(*page.FindChild("Items"), figures, kItems, [&](ItemFigure& figure, const ItemData& item) {
        figure.Initialize(info);
        figure.SetItem(ItemFigureViewData(item), item.Rank * 3, true, true);
        figure.ShowImage(stage.Services().assets, BrenvaleAssetType::ItemIconMid, item.IconKey + "_M");
        figure.Object().AddComponent<Engine::EventTrigger>()->Add(
            Engine::PointerKind::Click,
            [&, data = ItemFigureViewData(item)](Engine::PointerEvent&) { stage.Work.Add(Tell(popup, data)); });
    });

    const auto bind = [&](const char* button, const char* name, const AmountPopup::Offer& offer) {
        auto& amounts = PartOf<AmountPopup>(page, name);
        PartOf<Engine::Button>(page, button).Clicked.Connect(connections, [&stage, &amounts, offer] {
            stage.Work.Add(amounts.Run(offer, [](int) { return Tessel::Monad::NoneMonad(); })->Do());
        });
    };
    bind("Sell", "SellPopup", {"Item/item_name_109", BrenvaleAssetType::ItemIconMid, "thread_M", 12, 40});
    bind("TradeIn", "TradeInPopup",
         {.owned = 26, .rate = 10, .givenKey = "keepsake_h0007_M", .hero = Hero("h0007", StoneType::Gold, 9, 3)});
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
