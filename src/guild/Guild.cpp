#include "guild/Guild.h"

#include "engine/scene/ClassInfo.h"
#include "guild/chat/Chat.h"
#include "guild/common/GuildAnimateChangePageView.h"
#include "guild/common/ItemTips.h"
#include "guild/common/MemberDisplay.h"
#include "guild/common/MessageBubbleSizeUpdater.h"
#include "guild/common/PopupPanel.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/common/TextResizer.h"
#include "guild/common/TipEventSender.h"
#include "guild/members/Members.h"
#include "guild/prestige/Prestige.h"
#include "guild/store/GuildStore.h"
#include "guild/tab/GuildTab.h"

using namespace Tavrin::Omber::GUI::Guild;

void RegisterGuild(Engine::Registry& registry) {
    registry.Add<PopupPanel>();
    registry.Add<ScrollListView>();
    registry.Add<GuildAnimateChangePageView>();
    registry.Add<PureTextPanelContent>();
    registry.Add<PureTextPopupInvoker>();
    registry.Add<ItemTips>();
    registry.Add<MessageBubbleSizeUpdater>();
    registry.Add<TipEventSender>();
    registry.Add<TextResizer>();
    registry.Add<GuildContentSizeFitter>();
    registry.Add<ArrowController>();
    registry.Add<GuildLoginStatusSwitcherView>();
    registry.Add<AuthorityDecoratorSwitcher>();
    RegisterGuildTab(registry);
    RegisterGuildMembers(registry);
    RegisterGuildChat(registry);
    RegisterPrestige(registry);
    RegisterGuildStore(registry);
}
