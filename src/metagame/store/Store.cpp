#include "metagame/store/Store.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/store/BuyConfirmContent.h"
#include "metagame/store/CheckRollContent.h"
#include "metagame/store/CommodityButton.h"
#include "metagame/store/GashaponPackSelector.h"
#include "metagame/store/GashaponPackView.h"
#include "metagame/store/GemCommodityButton.h"
#include "metagame/store/GemStorePanel.h"
#include "metagame/store/HeroBannerView.h"
#include "metagame/store/HiddenStoneButtonView.h"
#include "metagame/store/ItemStorePanel.h"
#include "metagame/store/RolledItemView.h"
#include "metagame/store/StorePanel.h"
#include "metagame/store/SummonAnimationPagePanel.h"
#include "metagame/store/SummonPagePanel.h"
#include "metagame/store/SummonSummaryPagePanel.h"

void RegisterStore(Engine::Registry& registry) {
    using namespace Tavrin::Omber::GUI;

    registry.Add<StorePanel>();
    registry.Add<ItemStorePanel>();
    registry.Add<CommodityButton>();
    registry.Add<BuyConfirmContent>();
    registry.Add<GemCommodityButton>();
    registry.Add<GemStorePanel>();

    registry.Add<SummonPagePanel>();
    registry.Add<GashaponPackSelector>();
    registry.Add<GashaponPackView>();
    registry.Add<GashaponBanner>();
    registry.Add<CheckRollContent>();

    registry.Add<SummonResultPage>();
    registry.Add<SummonAnimationPagePanel>();
    registry.Add<HiddenStoneButtonView>();
    registry.Add<RolledItemView>();
    registry.Add<HeroIconFX>();
    registry.Add<SummonSummaryPagePanel>();
    registry.Add<HeroBannerView>();
}
