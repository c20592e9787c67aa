#include "metagame/store/Store.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/store/GemCommodityButton.h"
#include "metagame/store/GemStorePanel.h"

void RegisterStore(Engine::Registry& registry) {
    registry.Add<Tavrin::Omber::GUI::GemCommodityButton>();
    registry.Add<Tavrin::Omber::GUI::GemStorePanel>();
}
