#pragma once

#include <deque>
#include <vector>

#include "engine/core/Error.h"
#include "engine/scene/SceneObject.h"

namespace Tavrin::Omber::GUI::Guild {

class ObjectNotControlledByPoolException : public Engine::Exception {
public:
    using Engine::Exception::Exception;
};

// Copies of one object, lent and taken back. Who has waited longest goes first. They end with the pool.
class ObjectPooler {
public:
    // The copies stand below the location, at first switched off.
    ObjectPooler(const Engine::SceneObject& prefab, Engine::SceneObject& poolLocation, int initialAmount);
    ObjectPooler(const ObjectPooler&) = delete;
    ObjectPooler& operator=(const ObjectPooler&) = delete;
    ~ObjectPooler() { Dispose(); }

    // Switched on.
    Engine::SceneObject& GetObject();
    // Throws ObjectNotControlledByPoolException for an object that isn't lent.
    void ReturnObject(Engine::SceneObject& pooledObject, bool autoDisable);
    void Dispose();

private:
    using Object = Engine::Ref<Engine::SceneObject>;

    void Create();

    Engine::Ref<const Engine::SceneObject> _prefab;
    Object _poolLocation;
    std::vector<Object> _usedPools;
    std::deque<Object> _unusedPools;
};

}  // namespace Tavrin::Omber::GUI::Guild
