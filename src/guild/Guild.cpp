#include "guild/Guild.h"

#include "engine/scene/ClassInfo.h"
#include "guild/common/GuildAnimateChangePageView.h"
#include "guild/common/ItemTips.h"
#include "guild/common/MemberDisplay.h"
#include "guild/common/MessageBubbleSizeUpdater.h"
#include "guild/common/PopupPanel.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/common/ScrollListView.h"
#include "guild/common/TextResizer.h"
#include "guild/common/TipEventSender.h"
#include "guild/enrollment/GuildCreatePopupPanel.h"
#include "guild/enrollment/GuildEnrollmentPagePanel.h"
#include "guild/home/GuildHomePagePanel.h"
#include "guild/home/GuildInfoPopupPanel.h"
#include "guild/home/GuildUpgradePopupPanel.h"
#include "guild/members/Members.h"
#include "guild/prestige/Prestige.h"
#include "guild/store/GuildStore.h"
#include "guild/tab/GuildManagementPagePanel.h"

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
    RegisterGuildMembers(registry);
    RegisterPrestige(registry);
    RegisterGuildStore(registry);
    registry.Add<GuildManagementPagePanel>();
    registry.Add<GuildHomePagePanel>();
    registry.Add<GuildInfoPopupPanel>();
    registry.Add<GuildUpgradePopupPanel>();
    registry.Add<GuildElementView>();
    registry.Add<CheckInvitationCodeContent>();
    registry.Add<GuildEnrollmentPagePanel>();
    registry.Add<GuildCreatePopupPanel>();
}
