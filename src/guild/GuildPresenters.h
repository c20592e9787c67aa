#pragma once

#include <string>

#include "guild/model/GuildRecords.h"
#include "ui/shell/ITabPresenter.h"

// The guild's pages, as those see them who open them.
namespace Tavrin::Omber::GUI::Guild {

class IGuildAssistantPresenter : public ITabPresenter {
public:
    Engine::Signal<const GuildStatusData&> GuildAssistantSetChanged;
};

class IGuildStorePresenter : public ITabPresenter {
public:
    Engine::Signal<const GuildItemData&> StoreItemStatusChanged;
};

// Who belongs to the guild, and who would like to.
class IGuildJoinedTeamPresenter {
public:
    virtual ~IGuildJoinedTeamPresenter() = default;
    // Until Interrupt(). The block that it hands over plays nothing.
    virtual Gyre::Routine Run(Tessel::IReturn<Gyre::Block>& ret) = 0;
    virtual void Interrupt() = 0;
};

// What a guild says to itself.
class IGuildChatroomPresenter {
public:
    virtual ~IGuildChatroomPresenter() = default;
    // In the room of this guild, until Interrupt().
    virtual Gyre::Routine Run(std::string groupId, Tessel::IReturn<Gyre::Block>& ret) = 0;
    virtual void Interrupt() = 0;

    Engine::Signal<std::string, bool> OnAvatarClick;  // whose, and whether he belongs to the guild
};

// The profile of a player, over the page that opens it.
class IGuildPersonalInfoPanelPresenter {
public:
    virtual ~IGuildPersonalInfoPanelPresenter() = default;
    // Until it is closed. True if something has changed that lists show.
    virtual Tessel::MonadPtr<bool> Run(std::string memberId, bool isGuildMember) = 0;
};

}  // namespace Tavrin::Omber::GUI::Guild
