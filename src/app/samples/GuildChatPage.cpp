#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "async/executors/Defer.h"
#include "engine/core/App.h"
#include "guild/chat/FakeGroupChat.h"
#include "guild/chat/GuildChatroomPresenter.h"
#include "guild/chat/GuildChatroomView.h"
#include "guild/model/FakeGuildSystem.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

// An evening at the table. Whoever writes something is asked about it.
Tessel::Routine RunGuildChatPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    const GUI::PageServices& services = stage.Services();
    GUI::InitializeParts(page, services);

    const auto guilds =
        std::make_shared<FakeGuildSystem>(services.user.Player(), services.data, app.Random(), app.Clock());
    guilds->Player().DetailData->Member.MemberId = "Wren";
    co_yield guilds->CreateGuild("Second Helpings", "en_US");
    const auto join = [&](const char* name, const char* avatar, GuildPosition position) {
        const auto person = std::make_shared<FakeGuildSystem::FakePlayerDetailData>();
        person->Member.MemberId = person->Member.Name = name;
        person->Member.AvatarId = avatar;
        person->Member.Position = position;
        guilds->OwnGuild()->Members.push_back(person);
        guilds->OwnGuild()->Data.GuildInfo.MemberCount++;
    };
    join("Marlow", "104", GuildPosition::Leader);
    join("Pim", "102", GuildPosition::Member);
    join("Fenwick", "101", GuildPosition::DeputyLeader);
    const std::string& me = guilds->LocalPlayerData()->OID();

    const auto chat = std::make_shared<FakeGroupChat>();
    chat->history = {FakeGroupChat::Said("Marlow", "Supper is nearly ready."),
                     FakeGroupChat::Said("Pim", "It was nearly ready when I joined. Eleven years ago."),
                     FakeGroupChat::Happened("join_guild", me),
                     FakeGroupChat::Said(me, "Has anybody seen my spoon?"),
                     FakeGroupChat::Said("Fenwick", "What did it look like?"),
                     FakeGroupChat::Said(me, "Like the one on your back.")};

    GuildChatroomPresenter presenter({.openView =
                                          [&page] {
                                              return std::shared_ptr<GuildChatroomView>(std::shared_ptr<void>(),
                                                                                        page.Get<GuildChatroomView>());
                                          },
                                      .data = services.data,
                                      .inGuildCheck = [] { return Tessel::Monad::NoneMonad(); },
                                      .sessionCheck = [] { return Tessel::Monad::NoneMonad(); },
                                      .model = guilds,
                                      .groupChatClient = chat});
    const Tessel::Defer end([&] { stage.Work.Clear(); });  // it uses the presenter
    stage.Work.Add(Tessel::Monad::Do<Gyre::Block>([&](Tessel::IReturn<Gyre::Block>& ret) {
                       return presenter.Run(FakeGroupChat::kGroup, ret);
                   })->Do());
    for (std::size_t heard = 0;; co_yield Tessel::NextFrame) {
        stage.Work.Resume(Tessel::Coroutine::Delta());
        if (heard == chat->sent.size()) continue;
        chat->arriving.push_back(FakeGroupChat::Said(++heard % 2 ? "Fenwick" : "Pim", "What did it look like?"));
    }
}

}  // namespace Tavrin::Omber
