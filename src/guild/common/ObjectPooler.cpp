#include "guild/common/ObjectPooler.h"

#include <algorithm>

namespace Tavrin::Omber::GUI::Guild {

using Engine::SceneObject;

ObjectPooler::ObjectPooler(const SceneObject& prefab, SceneObject& poolLocation, int initialAmount)
    : _prefab(&prefab), _poolLocation(&poolLocation) {
    for (int i = 0; i < initialAmount; ++i) Create();
}

void ObjectPooler::Create() {
    _unusedPools.emplace_back(Engine::Instantiate(&*_prefab, {.parent = &*_poolLocation, .inactive = true}));
}

SceneObject& ObjectPooler::GetObject() {
    std::erase_if(_unusedPools, [](const Object& object) { return !object; });
    if (_unusedPools.empty()) Create();
    const Object object = _unusedPools.front();
    _unusedPools.pop_front();
    _usedPools.push_back(object);
    object->SetActive(true);
    return *object;
}

void ObjectPooler::ReturnObject(SceneObject& pooledObject, bool autoDisable) {
    const auto used = std::ranges::find(_usedPools, Object(&pooledObject));
    if (used == _usedPools.end()) {
        throw ObjectNotControlledByPoolException("\"" + pooledObject.Name() + "\" isn't lent by this pool");
    }
    if (autoDisable) pooledObject.SetActive(false);
    _unusedPools.push_back(*used);
    _usedPools.erase(used);
}

void ObjectPooler::Dispose() {
    const auto end = [](auto& objects) {
        for (const Object& object : objects) {
            if (object) Engine::Destroy(object.Get());
        }
        objects.clear();
    };
    end(_usedPools);
    end(_unusedPools);
}

}  // namespace Tavrin::Omber::GUI::Guild
