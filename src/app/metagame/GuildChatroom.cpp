#include "app/metagame/GuildPages.h"
#include "app/session/Session.h"
#include "data/backend/GuildCalls.h"
#include "guild/chat/GuildChatroomPresenter.h"
#include "guild/chat/GuildChatroomView.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

namespace {

template <class T>
Tessel::Job Done(const Tessel::MonadPtr<T>& request) {
    return request->Then([](const T&) {});
}

}  // namespace

std::unique_ptr<IGuildChatroomPresenter> MakeGuildChatroom(const GuildMenu& guild, std::string& draft) {
    const Menu& menu = guild.menu;
    return std::make_unique<GuildChatroomPresenter>(GuildChatroomPresenter::Services{
        .openView = [&guild, &draft] { return OpenWith<GuildChatroomView>(guild, "guild/chat", draft); },
        .data = menu.services.data,
        .inGuildCheck = [&menu] { return Done(menu.services.user.CheckStillInGuild()); },
        .sessionCheck = [&menu] { return Done(menu.session.Login.NimbraUser->Session()); },
        .model = guild.guild.Model,
        .groupChatClient = menu.session.GroupChat});
}

}  // namespace Tavrin::Omber
