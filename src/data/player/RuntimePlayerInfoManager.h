#pragma once

#include <string>

#include "data/player/IPlayer.h"
#include "engine/core/Referable.h"
#include "engine/io/Preferences.h"

namespace Tavrin::Omber {

// Who plays now, what, and whether he has agreed to the terms.
class RuntimePlayerInfoManager {
public:
    static constexpr const char* PKEY_TOS_ACCEPTED = "intro.tosAccepted";

    explicit RuntimePlayerInfoManager(Engine::Preferences& preferences) : _preferences(preferences) {}

    // After each login.
    void CreateRuntimePlayer(const IPlayer* playerDataFromServer) { _player = playerDataFromServer; }
    // None before it, and after the session's end.
    const IPlayer* Player() const { return _player.Get(); }
    const QuestLog* questLog() const { return _player.Get() ? &_player.Get()->MyQuests() : nullptr; }

    // The quest that was entered last.
    const std::string& CurrentQuestId() const { return _currentQuestId; }
    void SetCurrentQuestId(std::string questId) { _currentQuestId = std::move(questId); }
    bool IsCurrentQuestHasBeenCleared() const {
        const QuestEntity* quest = questLog() ? questLog()->Find(_currentQuestId) : nullptr;
        return quest && quest->WinCount > 0;
    }

    bool IsTosAccepted() const { return _preferences.GetInt(PKEY_TOS_ACCEPTED) == 1; }
    void SetIsTosAccepted(bool value) {
        _preferences.SetInt(PKEY_TOS_ACCEPTED, value);
        _preferences.SaveSoon();
    }

private:
    Engine::Preferences& _preferences;
    Engine::Ref<const IPlayer> _player;
    std::string _currentQuestId;
};

}  // namespace Tavrin::Omber
