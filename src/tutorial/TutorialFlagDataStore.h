#pragma once

#include <deque>
#include <memory>
#include <string>

#include "async/intents/CommandQueue.h"

namespace Engine {
class Preferences;
}
namespace Tavrin::Omber::Analytics {
class IAnalytics;
}
namespace Tavrin::Omber::Backend {
class IBackendUser;
}

namespace Tavrin::Omber::Tutorial {

// Which lessons the player has had.
class ITutorialFlagDataStore {
public:
    virtual ~ITutorialFlagDataStore() = default;
    virtual void SetTutorialFlag(const std::string& flag, bool isOn) = 0;
    virtual bool IsTutorialCompleted(const std::string& flag) const = 0;
    // All of them, those to come too.
    virtual void SkipAllTutorial() = 0;
};

class TutorialFlagDataStore : public ITutorialFlagDataStore {
public:
    static constexpr const char* SkipAllFlag = "_ALL_";

    void SkipAllTutorial() override { SetTutorialFlag(SkipAllFlag, true); }
};

// Keeps them in the player's record on the game server, so that they follow him to another phone. A change counts at
// once, whatever becomes of its way to the server; it is sent once.
class ServerTutorialFlagDataStoreTessel final : public TutorialFlagDataStore {
public:
    ServerTutorialFlagDataStoreTessel(std::shared_ptr<Backend::IBackendUser> backendUser,
                                      Analytics::IAnalytics& analytics);

    void SetTutorialFlag(const std::string& flag, bool isOn) override;
    bool IsTutorialCompleted(const std::string& flag) const override;

    // Sends the changes, one after another, for as long as the store is there.
    Tessel::Routine Run() { return _commandQueue.Start(); }

private:
    struct Change {
        std::string flag;
        bool isOn;
    };
    // What the player's record doesn't show yet, the oldest first.
    struct Ahead {
        std::deque<Change> changes;
        std::size_t unsent = 0;  // the last ones
    };

    static Tessel::Routine Upload(std::shared_ptr<Backend::IBackendUser> user, std::shared_ptr<Ahead> ahead,
                                  Change change);

    const std::shared_ptr<Backend::IBackendUser> _backendUser;
    Analytics::IAnalytics& _analytics;
    const std::shared_ptr<Ahead> _ahead = std::make_shared<Ahead>();
    Gyre::CommandQueue _commandQueue;
};

// Keeps them on this device, for those who try lessons out.
class PlayerPrefsTutorialFlagDataStore final : public TutorialFlagDataStore {
public:
    explicit PlayerPrefsTutorialFlagDataStore(Engine::Preferences& preferences) : _preferences(preferences) {}

    void SetTutorialFlag(const std::string& flag, bool isOn) override;
    bool IsTutorialCompleted(const std::string& flag) const override;

private:
    Engine::Preferences& _preferences;
};

// Nobody needs a lesson.
class AllPassTutorialFlagDataStore final : public TutorialFlagDataStore {
public:
    void SetTutorialFlag(const std::string&, bool) override {}
    bool IsTutorialCompleted(const std::string&) const override { return true; }
};

}  // namespace Tavrin::Omber::Tutorial
