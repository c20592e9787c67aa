#include "guild/chat/Chat.h"

#include "engine/scene/ClassInfo.h"
#include "guild/chat/GuildChatroomView.h"
#include "guild/chat/GuildMessageViews.h"
#include "guild/chat/SwipeFunction.h"

using namespace Tavrin::Omber::GUI::Guild;

void RegisterGuildChat(Engine::Registry& registry) {
    registry.Add<GuildChatroomView>();
    registry.Add<SwipeFunction>();
    registry.Add<GuildOtherMessageView>();
    registry.Add<GuildSelfMessageView>();
    registry.Add<GuildSystemMessageView>();
}
