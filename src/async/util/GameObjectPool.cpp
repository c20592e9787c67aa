#include "async/util/GameObjectPool.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"

using Engine::SceneObject;

Engine::Ref<GameObjectPool> GameObjectPool::_instance;

GameObjectPool& GameObjectPool::Instance() {
    if (!_instance) Initialize({});
    return *_instance;
}

void GameObjectPool::Initialize(std::function<void(const std::string&)> onLongTermLaneEmpty) {
    SceneObject* object = SceneObject::Create("GameObjectPool");
    // What is parked below it is off.
    object->SetActive(false);
    object->KeepAcrossScenes();
    _instance = object->AddComponent<GameObjectPool>();
    _instance->_onLongTermLaneEmpty = std::move(onLongTermLaneEmpty);
}

int GameObjectPool::Now() const { return static_cast<int>(Clock().Time()); }

std::size_t GameObjectPool::CountIn(Lanes& lanes) {
    std::size_t count = 0;
    for (auto& [key, lane] : lanes) {
        std::erase_if(lane.objects, [](const auto& object) { return !object; });  // destroyed by others
        count += lane.objects.size();
    }
    return count;
}

void GameObjectPool::DepositObject(const std::string& key, SceneObject* obj, bool toLongTermPool) {
    if (!obj || !obj->IsPresent()) return;
    obj->SetParent(&Object());
    if (auto* spawnable = obj->Get<ISpawnable>()) spawnable->Reset();
    Lanes& lanes = toLongTermPool ? _longTermPool : _shortTermPool;
    const auto isIt = [&](const Engine::Ref<SceneObject>& parked) { return parked == obj; };
    ObjectLane& lane = lanes[key];
    if (std::ranges::any_of(lane.objects, isIt)) {
        throw Engine::Exception(Engine::Format("The GameObject {0} is double deposited", obj->Name()));
    }
    if (CountIn(lanes) >= (toLongTermPool ? LONG_TERM_LIMIT : SHORT_TERM_LIMIT)) Evict(lanes, key);
    lane.lastUsedTime = Now();
    lane.objects.push_back(obj);
}

void GameObjectPool::Evict(Lanes& lanes, const std::string& receivingKey) {
    Lanes::value_type* least = nullptr;
    for (auto& entry : lanes) {
        if (entry.second.objects.empty()) continue;
        if (!least || entry.second.lastUsedTime < least->second.lastUsedTime) least = &entry;
    }
    auto& objects = least->second.objects;
    Engine::Destroy(objects.front().Get());
    objects.erase(objects.begin());
    if (&lanes == &_longTermPool && objects.empty() && least->first != receivingKey && _onLongTermLaneEmpty) {
        _onLongTermLaneEmpty(least->first);
    }
}

SceneObject* GameObjectPool::Take(Lanes& lanes, std::string_view key) {
    const auto found = lanes.find(key);
    if (found == lanes.end()) return nullptr;
    ObjectLane& lane = found->second;
    lane.lastUsedTime = Now();
    while (!lane.objects.empty()) {
        const Engine::Ref<SceneObject> first = lane.objects.front();
        lane.objects.erase(lane.objects.begin());
        if (first) return first.Get();
    }
    return nullptr;
}

SceneObject* GameObjectPool::GetOrCreateObject(std::string_view key, const SceneObject* source) {
    SceneObject* object = Take(_shortTermPool, key);
    if (!object) object = Take(_longTermPool, key);
    if (!object) {
        if (!source) return nullptr;
        object = Engine::Instantiate(source, {.parent = &Object()});
        object->SetName(std::string(key));
    }
    object->SetActive(true);
    return object;
}

SceneObject* GameObjectPool::GetOrCreateObject(std::string_view key, const SceneObject* source, SceneObject* parent) {
    SceneObject* object = GetOrCreateObject(key, source);
    if (object) object->SetParent(parent);
    return object;
}

void GameObjectPool::DumpPool() const {
    const auto dump = [](const char* name, const Lanes& lanes) {
        Engine::Log::Information(name);
        for (const auto& [key, lane] : lanes) {
            Engine::Log::Information(Engine::Format("{0} : {1}", key, lane.objects.size()));
        }
    };
    dump("Short", _shortTermPool);
    dump("Long", _longTermPool);
}

void GameObjectPool::DestroyAll(Lanes& lanes) {
    for (auto& [key, lane] : lanes) {
        for (const auto& object : lane.objects) Engine::Destroy(object.Get());
    }
    lanes = {};
}

void GameObjectPool::Release(bool includeLongTermPool, bool includeShortTermPool) {
    if (includeLongTermPool) DestroyAll(_longTermPool);
    if (includeShortTermPool) DestroyAll(_shortTermPool);
    if (includeLongTermPool && includeShortTermPool) Engine::Destroy(&Object());
}
