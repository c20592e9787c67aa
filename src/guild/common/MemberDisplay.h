#pragma once

#include <cstdint>
#include <string>

#include "data/design/DesignRecords.h"
#include "engine/core/Clock.h"
#include "engine/data/OrderedMap.h"
#include "engine/scene/Component.h"
#include "guild/model/GuildRecords.h"

namespace Engine {
class LocalizedParams;
class LocalizedText;
}  // namespace Engine

// What lists, profiles and the chat show of a person, each in the same way.
namespace Tavrin::Omber::GUI::Guild {

enum class TimeScale { Years, Months, Days, Hours, Minutes };

// Whether somebody is here, from how long ago he last was.
struct GuildMemberOnlineStatus {
    bool Online = false;
    std::uint32_t OfflineTime = 0;  // whole units; of whoever isn't here
    TimeScale OfflineTimeScale = TimeScale::Minutes;

    static GuildMemberOnlineStatus Create(Engine::Ticks delta);
};

enum class Authority { President, VicePresident, OrdinaryMember };
Authority AuthorityOf(GuildPosition position);

// The picture that a portrait stands for. Whoever has none, or one that the table doesn't know, has the usual one.
std::string PortraitIdOf(const Engine::OrderedMap<std::string, AvatarData>& avatarTable, const std::string& avatarId);

// Shows that somebody is here, or since when he isn't.
class GuildLoginStatusSwitcherView : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void DisableStatus();
    void EnableStatusToOnline();
    void EnableStatusToOffline(TimeScale timeScale, std::uint32_t time);
    void Show(const GuildMemberOnlineStatus& status) {
        status.Online ? EnableStatusToOnline() : EnableStatusToOffline(status.OfflineTimeScale, status.OfflineTime);
    }

private:
    Engine::Ref<Engine::SceneObject> _online, _offline;
    Engine::Ref<Engine::LocalizedText> _offlineLocalize;
    Engine::Ref<Engine::LocalizedParams> _offlineTimeParam;
};

// The sign of whoever leads, or helps to.
class AuthorityDecoratorSwitcher : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void SwitchSimbolTo(Authority authority);

private:
    Engine::Ref<Engine::SceneObject> _presidentSimbol, _vicePresdientSimbol;
};

}  // namespace Tavrin::Omber::GUI::Guild
