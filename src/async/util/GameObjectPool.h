#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

// A component that must be brought into order before its object is used again. Called when the object is parked.
class ISpawnable {
public:
    virtual void Reset() = 0;

protected:
    ~ISpawnable() = default;
};

// Parks scene objects under keys and hands them out again: expensive ones in the long-term pool, which survives levels,
// all others in the short-term one. A full pool destroys an object of the lane that was used longest ago.
class GameObjectPool : public Engine::Component {
public:
    static constexpr std::size_t LONG_TERM_LIMIT = 15, SHORT_TERM_LIMIT = 35;  // objects in all lanes

    // The one pool, made when it is first asked for.
    static GameObjectPool& Instance();
    // Makes it. The callback hears the key of a long-term lane that has lost its last object to another.
    static void Initialize(std::function<void(const std::string&)> onLongTermLaneEmpty);

    // Throws when the object is parked already. None is ignored.
    void DepositObject(const std::string& key, Engine::SceneObject* obj, bool toLongTermPool);
    // An active object: a parked one, or else a copy of the template; none without either. Its caller gives it a place.
    Engine::SceneObject* GetOrCreateObject(std::string_view key, const Engine::SceneObject* source);
    Engine::SceneObject* GetOrCreateObject(std::string_view key, const Engine::SceneObject* source,
                                           Engine::SceneObject* parent);
    // Destroys what is parked; with both, the pool itself.
    void Release(bool includeLongTermPool, bool includeShortTermPool);
    // Tells the log how many objects are parked under which keys.
    void DumpPool() const;

private:
    struct ObjectLane {
        std::vector<Engine::Ref<Engine::SceneObject>> objects;
        int lastUsedTime = 0;  // whole seconds of game time
    };
    // By name, as equals are evicted: a quest's bodies all come in the same second, and "e0001" goes before "h0001".
    using Lanes = std::map<std::string, ObjectLane, std::less<>>;

    int Now() const;
    static std::size_t CountIn(Lanes& lanes);
    void Evict(Lanes& lanes, const std::string& receivingKey);
    Engine::SceneObject* Take(Lanes& lanes, std::string_view key);
    static void DestroyAll(Lanes& lanes);

    static Engine::Ref<GameObjectPool> _instance;

    Lanes _longTermPool, _shortTermPool;
    std::function<void(const std::string&)> _onLongTermLaneEmpty;
};
