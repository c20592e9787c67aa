#include "tutorial/TutorialFlagDataStore.h"

#include <algorithm>

#include "data/analytics/IAnalytics.h"
#include "data/backend/PlayerCalls.h"
#include "engine/core/Log.h"
#include "engine/io/Preferences.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber::Tutorial {

using Tessel::Routine;

// ---- On the server -------------------------------------------------------------------------------------------------

ServerTutorialFlagDataStoreTessel::ServerTutorialFlagDataStoreTessel(std::shared_ptr<Backend::IBackendUser> backendUser,
                                                                     Analytics::IAnalytics& analytics)
    : _backendUser(std::move(backendUser)), _analytics(analytics) {}

void ServerTutorialFlagDataStoreTessel::SetTutorialFlag(const std::string& flag, bool isOn) {
    const Change change{flag, isOn};
    _ahead->changes.push_back(change);
    ++_ahead->unsent;
    _commandQueue.Enqueue([this, user = _backendUser, ahead = _ahead, change] {
        _analytics.LogTutorialCompleted(change.flag);
        return Upload(user, ahead, change);
    });
}

// The answer holds the whole list, without what was changed while it was on its way. It may come when the player has
// left, and the store with him.
Routine ServerTutorialFlagDataStoreTessel::Upload(std::shared_ptr<Backend::IBackendUser> user,
                                                  std::shared_ptr<Ahead> ahead, Change change) {
    --ahead->unsent;
    const auto request = user->SetTutorialCompleted(change.flag, change.isOn);
    co_yield request->Do();
    if (request->Error()) {
        Engine::Log::Error("Error/" + Net::NetErrorCode(*request->Error()));
    } else if (request->Result().Data.TutorialFlags) {
        auto& changes = ahead->changes;
        changes.erase(changes.begin(), changes.end() - static_cast<std::ptrdiff_t>(ahead->unsent));
    }
}

bool ServerTutorialFlagDataStoreTessel::IsTutorialCompleted(const std::string& flag) const {
    const std::vector<std::string>& known = _backendUser->Player().TutorialFlags();
    const auto count = [&](const std::string& which) {
        auto times = std::ranges::count(known, which);
        for (const Change& change : _ahead->changes) {
            if (!change.isOn && change.flag == SkipAllFlag) {
                times = 0;
            } else if (change.flag == which) {
                times = change.isOn ? times + 1 : std::max<std::ptrdiff_t>(times - 1, 0);
            }
        }
        return times;
    };
    return count(SkipAllFlag) > 0 || count(flag) > 0;
}

// ---- On this device ------------------------------------------------------------------------------------------------

void PlayerPrefsTutorialFlagDataStore::SetTutorialFlag(const std::string& flag, bool isOn) {
    _preferences.SetInt(flag, isOn ? 1 : 0);
    _preferences.Save();
}

bool PlayerPrefsTutorialFlagDataStore::IsTutorialCompleted(const std::string& flag) const {
    return _preferences.GetInt(flag) > 0;
}

}  // namespace Tavrin::Omber::Tutorial
