#include "guild/store/GuildStore.h"

#include "engine/scene/ClassInfo.h"
#include "guild/store/GuildCommodityButton.h"
#include "guild/store/GuildStorePanel.h"
#include "guild/store/GuildTreasurePopupPanel.h"

void RegisterGuildStore(Engine::Registry& registry) {
    using namespace Tavrin::Omber::GUI::Guild;

    registry.Add<GuildStorePanel>();
    registry.Add<GuildCommodityButton>();
    registry.Add<GuildTreasureAnimationTriggerFunction>();
    registry.Add<GuildTreasureBoxItemView>();
    registry.Add<GuildTreasureOpenListPopupPanel>();
    registry.Add<GuildTreasurePopupPanel>();
}
