// Shelves, selling, dewdrops for money.

#include "data/backend/StoreCalls.h"
#include "data/backend/PlayerCalls.h"
#include "engine/text/Dates.h"
#include "guild/common/GuildUtility.h"
#include "metagame/store/BrenvalePurchaser.h"
#include "net/nimbra/Records.h"
#include "server/game/Calls.h"
#include "server/game/DewdropsOf.h"
#include "server/game/Guilds.h"
#include "server/game/Shelves.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

namespace {

constexpr int kRingsForKeepsake = 10;  // as HeroSelectPresenter shows it
constexpr int kCardDays = 30;
constexpr int kWelcomeDays = 7;

const ShelfPlan& PlanOf(const Visit& visit, const std::string& store) {
    const auto plan = visit.world.shelves.find(store);
    if (plan == visit.world.shelves.end()) throw Refusal("INVALID_ARGUMENT", "there is no store " + store);
    return plan->second;
}

// Who has come lately gets twice as much of the smallest product, once.
bool IsWelcome(const Visit& visit, const std::string& product, Engine::Ticks moment) {
    return product == "dew_60" && !visit.state.PurchaseStats.PackageCount.Contains(product) &&
           moment < visit.player.made + kWelcomeDays * 86400 * Engine::kTicksPerSecond;
}

// New goods, no two alike.
void Restock(Visit& visit, const ShelfPlan& plan, StoreEntity& shelf) {
    shelf.Items.clear();
    shelf.UpdatedAt = visit.now;
    std::vector<ShelfPlan::Good> goods = plan.goods;
    for (int place = 0; place < plan.places && !goods.empty(); ++place) {
        const ShelfPlan::Good& good = Pick(visit.Dice(), goods);
        shelf.Items.push_back({place, visit.world.data.Items.At(good.item).Name, good.item, good.count, good.currency,
                               good.price, true, true});
        goods.erase(goods.begin() + (&good - goods.data()));
    }
    if (!plan.medals) return;
    // The first place is free, and each further one is dearer and comes with a higher level of the guild.
    std::ranges::stable_sort(shelf.Items, {}, &StoreItem::Price);
    int place = 0;
    for (StoreItem& item : shelf.Items) item.ShelfNo = place++;
}

// When a store is open, this time or the next. Those without an event always are.
Season::Times HoursOf(const Visit& visit, const std::string& store) {
    const auto event = std::ranges::find_if(
        visit.world.events, [&](const EventPlan& plan) { return plan.category == "Store" && plan.value == store; });
    const Season season = event == visit.world.events.end() ? Season() : event->season;
    const Season::Times hours = season.At(visit.now);
    return visit.now < hours.end ? hours : season.At(visit.now + season.every * 86400 * Engine::kTicksPerSecond);
}

// A shelf for the next period. While the store is closed, nothing is on it.
void Renew(Visit& visit, const std::string& store, StoreEntity& shelf) {
    const ShelfPlan& plan = PlanOf(visit, store);
    const Season::Times hours = HoursOf(visit, store);
    shelf.RefreshCount = 0;
    if (!hours.Has(visit.now)) {
        shelf.Items.clear();
        shelf.UpdatedAt = visit.now;
        shelf.ExpiredAt = hours.begin;
        return;
    }
    const Engine::Ticks period = plan.hours * 3600 * Engine::kTicksPerSecond;
    shelf.ExpiredAt = std::min(visit.now - visit.now % period + period, hours.end);
    const std::vector<StoreItem> prepared = shelf.UpdatedAt == 0 ? shelf.Items : std::vector<StoreItem>();
    Restock(visit, plan, shelf);  // the dice fall in any case, so that a prepared player's further luck stays the same
    if (!prepared.empty()) shelf.Items = prepared;
}

void PayMedals(Visit& visit, const StoreItem& item) {
    const int level = OwnGuild(visit).level;
    if (level < GUI::Guild::GuildUtility::GetItemAvailableLevel(item.ShelfNo))
        throw Refusal("INSUFFICIENT_GUILD_LEVEL");
    if (visit.state.Medal < item.Price) throw Refusal("INSUFFICIENT_MEDAL");
    visit.state.Medal -= item.Price;
    visit.Count("guildItemsBought");
}

// Selling and trading give something for each of the things that are taken. Asked for again under the same name, it was
// done already, and what is left is answered.
ItemPack TakeAll(Visit& visit, const ItemDeal& deal, const std::string& money,
                 Engine::FunctionRef<int(const ItemData& item, int count)> priceOf) {
    visit.Once<bool>("deal", deal.requestId, [&] {
        std::int64_t gain = 0;
        for (const auto& [id, count] : deal.items) {
            const ItemData* item = visit.world.data.Items.Find(id);
            if (!item || count < 1) throw Refusal("INVALID_ARGUMENT", id);
            visit.Take(id, count);
            gain += std::int64_t{priceOf(*item, count)} * count;
        }
        visit.Give({{money, AtMost(gain)}});
        return true;
    });
    ItemPack left;
    for (const auto& [id, count] : deal.items) left.Add(id, ItemEntity(id, visit.Owned(id)));
    return left;
}

}  // namespace

StoreEntity& ShelfOf(Visit& visit, const std::string& store) {
    const ShelfPlan& plan = PlanOf(visit, store);
    const StoredGuild* const guild = plan.medals ? &OwnGuild(visit) : nullptr;
    StoreEntity& shelf = visit.player.shelves[store];
    if (visit.now >= shelf.ExpiredAt) Renew(visit, store, shelf);
    for (StoreItem& item : shelf.Items) {
        item.IsAvailable = !guild || guild->level >= GUI::Guild::GuildUtility::GetItemAvailableLevel(item.ShelfNo);
    }
    return shelf;
}

void AddStoreCalls(Calls& calls, const Accounts& accounts) {
    calls.On([](Visit& visit, const GetStore& wish) -> GetStoreData { return {ShelfOf(visit, wish.storeType)}; });

    calls.On([](Visit& visit, const RefreshStore& wish) {
        const ShelfPlan& plan = PlanOf(visit, wish.storeType);
        StoreEntity& shelf = ShelfOf(visit, wish.storeType);
        visit.Once<bool>("refresh", wish.requestId, [&] {
            const auto count = static_cast<std::size_t>(shelf.RefreshCount);
            if (count >= plan.refreshPrices.size()) throw Refusal("INVALID_ARGUMENT", "no more new shelves for now");
            visit.Pay(plan.refreshCurrency, plan.refreshPrices[count]);
            ++shelf.RefreshCount;
            Restock(visit, plan, shelf);
            return true;
        });

        RefreshStoreData data;
        data.Coin = visit.state.Coin;
        data.Store = shelf;
        visit.FillGems(data);
        return data;
    });

    // Clients don't offer what is sold: whoever asks for it again had no answer the first time.
    calls.On([](Visit& visit, const BuySeenItem& wish) {
        const bool costsMedals = PlanOf(visit, wish.storeType).medals;
        if (costsMedals) OwnGuild(visit);
        StoreEntity& shelf = visit.player.shelves[wish.storeType];  // the last one that any of his devices has seen
        if (wish.shelfNo < 0 || static_cast<std::size_t>(wish.shelfNo) >= shelf.Items.size()) {
            throw Refusal("BUY_ITEM_OUT_OF_RANGE");
        }
        StoreItem& item = shelf.Items[static_cast<std::size_t>(wish.shelfNo)];
        const std::string id = "shelf/" + wish.storeType + "/" + std::to_string(shelf.UpdatedAt) + "/" +
                               std::to_string(shelf.RefreshCount) + "/" + std::to_string(wish.shelfNo);
        BuyItemData data;
        data.DeltaItems = visit.Once<ItemPack>(id, [&] {
            const bool isAnother =
                wish.itemId.value_or(item.ItemId) != item.ItemId || wish.price.value_or(item.Price) != item.Price;
            if (isAnother || visit.now >= shelf.ExpiredAt) throw Refusal("BUY_ITEM_EXPIRED");
            if (costsMedals) {
                PayMedals(visit, item);
            } else {
                visit.Pay(item.Currency, item.Price);
            }
            item.InStock = false;
            visit.Count("itemsBought");
            return visit.Give({{item.ItemId, item.ItemCount}});
        });
        visit.FillTotals(data, data.DeltaItems);
        data.Currency = static_cast<int>(item.Currency);
        data.Heroes.emplace();
        data.Store = shelf;
        data.IsTreasure = visit.world.data.Items.At(item.ItemId).Category == ItemCategory::Treasure;
        data.AvatarIds = visit.state.AvatarIds;
        return data;
    });

    calls.On([](Visit& visit, const GetInventory&) {
        GetInventoryResult result;
        visit.FillGems(result);
        return result;
    });
    calls.On([](Visit& visit, const SellItem& wish) -> SellItemResult {
        const ItemPack left = TakeAll(visit, wish, "1001", [&](const ItemData& item, int count) {
            if (item.Price < 1) throw Refusal("INVALID_ARGUMENT", "nobody buys " + item.Id);
            visit.Count("itemsSold", count);
            return item.Price;
        });
        return {visit.state.Coin, left};
    });
    calls.On([](Visit& visit, const ExchangeItem& wish) -> ExchangeItemResult {
        const ItemPack left = TakeAll(visit, wish, "1002", [](const ItemData& item, int) {
            if (item.Category != ItemCategory::Mineral) throw Refusal("INVALID_ARGUMENT", item.Id);
            return kRingsForKeepsake;
        });
        return {visit.state.Coin, visit.state.Ring, visit.state.Soul, left};
    });

    // ---- For money ----

    // A product that nobody has counted yet looks like an offer; all others are none, since their first brings no more.
    calls.On([](Visit& visit, const GetIAPList&) -> IAPListData {
        PurchaseStats stats = visit.state.PurchaseStats;
        for (const auto& [product, data] : visit.world.data.Products) {
            if (!IsWelcome(visit, product, visit.now)) stats.PackageCount.try_emplace(product);
        }
        return {stats};
    });
    calls.On([&accounts](Visit& visit, const IAPBuy& paid) {
        const auto transaction = [&] {
            try {
                return Engine::ReadJson<Tavrin::Nimbra::PurchaseTransaction>(paid.transaction);
            } catch (const Engine::Exception& fault) {
                throw Refusal("INVALID_RECEIPT", fault.what());
            }
        }();
        if (accounts.Sign(transaction) != paid.transaction_signature) throw Refusal("INVALID_RECEIPT");
        if (transaction.player != std::to_string(visit.account)) throw Refusal("DUPLICATE_RECEIPT", "somebody else's");
        const std::string& product = transaction.product;
        if (!visit.world.data.Products.Contains(product)) throw Refusal("PACKAGE_NOT_FOUND", product);

        PurchaseStats& stats = visit.state.PurchaseStats;
        visit.Once<int>("paid/" + transaction.id, [&] {
            const int gems = DewdropsOf(product);
            if (IsWelcome(visit, product, Engine::FromUnixSeconds(transaction.timestamp))) {
                visit.Give({{"1003", gems}});
            }
            visit.state.PurchasedGem = Sum(visit.state.PurchasedGem, gems);
            visit.state.Gem = Sum(visit.state.Gem, gems);
            if (GUI::IsMonthCard(product)) {
                // It begins today, or when the last one is over.
                const Engine::Ticks begin = std::max(stats.PremiumExpiry, visit.now);
                for (int day = 0; day < kCardDays; ++day) visit.player.mornings.push_back(Visit::DayOf(begin) + day);
                stats.PremiumExpiry = begin + kCardDays * 86400 * Engine::kTicksPerSecond;
            }
            ++stats.PackageCount.try_emplace(product).first->second;
            return gems;
        });
        IAPBuyData data;
        data.PurchaseStats = stats;
        visit.FillGems(data);
        return data;
    });
}

void AddPackages(Routes& routes, const World& world) {
    routes.Get("/product/packages", [&world](const Call&) {
        Tavrin::Nimbra::PackageResult result{"dewdrops", {}};
        for (const auto& [id, product] : world.data.Products) {
            const std::int64_t end = Engine::ToUnixSeconds(Season().At(0).end);
            result.Packages.push_back({id, 0, end, 1, 0, std::to_string(product.Price)});
        }
        return Answer{Engine::WriteJson(result)};
    });
}

}  // namespace StandIn
