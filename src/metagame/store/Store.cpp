#include "metagame/store/Store.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/store/BuyConfirmContent.h"
#include "metagame/store/CommodityButton.h"
#include "metagame/store/GemCommodityButton.h"
#include "metagame/store/GemStorePanel.h"
#include "metagame/store/ItemStorePanel.h"
#include "metagame/store/StorePanel.h"

using namespace Tavrin::Omber::GUI;

void RegisterStore(Engine::Registry& registry) {
    registry.Add<BuyConfirmContent>();
    registry.Add<CommodityButton>();
    registry.Add<GemCommodityButton>();
    registry.Add<GemStorePanel>();
    registry.Add<ItemStorePanel>();
    registry.Add<StorePanel>();
}
