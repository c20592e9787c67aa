#include "ui/common/StreamController.h"

#include "engine/core/Log.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"

using namespace Engine;

StreamController::StreamController() {
    streamPath.AddPointAt({0, 0, 0}, {1, 0, 0}, 0, 0);
    streamPath.AddPointAt({2, 0, 0}, {1, 0, 0}, 1, 1);
    for (int i = 0; i < 2; ++i) streamPath[i].tTanIn = streamPath[i].tTanOut = 1;  // steadily
}

void StreamController::Fields(FieldVisitor& v) {
    v("idxGenerator", idxGenerator);
    v("backAndForth", backAndForth);
    v("preWarm", preWarm);
    v("traverseTime", traverseTime);
    v("spawnPeriod", spawnPeriod);
    v("streamPath", streamPath);
}

void StreamController::Initialize() {
    _periodCounter = 0;
    _spawnPool.resize(static_cast<std::size_t>(SpawnListCount()));
    streamPath.RefreshPoints();
    _timeCurve = streamPath.GetTimeCurve();
    _timeCurve.SetPostWrapMode(backAndForth ? WrapMode::PingPong : WrapMode::ClampForever);
    if (!preWarm || spawnPeriod <= 0) return;
    for (float time = 0; time < TravelTime(); time += spawnPeriod) SpawnNext(time);
}

void StreamController::UpdateImpl(float deltaTime) {
    if (_periodCounter > spawnPeriod && SpawnListCount() > 0) {
        _periodCounter -= spawnPeriod;
        SpawnNext(0);
    }
    std::erase_if(_spawnObjs,
                  [](const StreamObject& object) { return !object.sceneObject || !object.sceneObject->IsActive(); });
    for (StreamObject& object : _spawnObjs) {
        if (object.time >= TravelTime()) {
            Recycle(std::exchange(object, {}));  // at once: the next step may send it off again
            continue;
        }
        object.time += deltaTime;
        Place(object);
    }
    _streamAnimators.UpdateImpl(deltaTime);
    _periodCounter += deltaTime;
}

void StreamController::SpawnNext(float time) {
    if (SpawnListCount() == 0 || !idxGenerator) return;
    const int index = idxGenerator->Get(SpawnListCount());
    if (static_cast<std::size_t>(index) >= _spawnPool.size()) {
        return Log::Information("[StreamController] Index out of spawn pool range.");
    }
    StreamObject next;
    auto& pool = _spawnPool[static_cast<std::size_t>(index)];
    while (!next.sceneObject && !pool.empty()) {
        next = pool.front();
        pool.pop_front();
    }
    if (!next.sceneObject) {
        next = {CreateNewInstance(index), 0, index};
        if (!next.sceneObject) return Log::Warning("[StreamController] Null object found in spawn list.");
        for (auto* animator : next.sceneObject->GetAllInChildren<ISimpleAnimator>(true)) {
            animator->Restore();
            animator->Initialize();
            _streamAnimators.Add(animator);
        }
    }
    next.time = time;
    Place(next);
    next.sceneObject->SetActive(true);
    _spawnObjs.push_back(next);
}

void StreamController::Place(const StreamObject& object) const {
    const float share = traverseTime > 0 ? object.time / traverseTime : 1;
    object.sceneObject->Transform().SetPosition(streamPath.GetPointAtT(_timeCurve.Evaluate(share)));
}

void StreamController::Recycle(const StreamObject& object) {
    object.sceneObject->SetActive(false);
    if (static_cast<std::size_t>(object.id) < _spawnPool.size()) {
        _spawnPool[static_cast<std::size_t>(object.id)].push_back(object);
        return;
    }
    Log::Warning("[StreamController] Recycle object id out of spawn pool range.");
    Destroy(object.sceneObject.Get());
}

void StreamController::Restore() {
    const auto end = [](const auto& objects) {
        for (const StreamObject& object : objects) {
            if (object.sceneObject) Destroy(object.sceneObject.Get());
        }
    };
    _streamAnimators.Clear();
    for (const auto& pool : _spawnPool) end(pool);
    end(_spawnObjs);
    _spawnPool.clear();
    _spawnObjs.clear();
    streamPath.RefreshPoints();
    for (int i = 0; i + 1 < streamPath.PointCount(); ++i) streamPath[i].lengthToNext = streamPath.ApproximateLength(i);
    streamPath.RefreshTOnCurveByLength();
}

void StreamPrefabController::Fields(FieldVisitor& v) {
    StreamController::Fields(v);
    v("spawnList", spawnList);
}

SceneObject* StreamPrefabController::CreateNewInstance(int index) {
    const auto& source = spawnList[static_cast<std::size_t>(index)];
    if (!source) return nullptr;
    SceneObject* const object = Instantiate(source, {.inactive = true});
    object->SetParent(&Object(), Placement::KeepWorld);
    object->SetLayerInChildren(Layers::NumberOf("SceneObject"));
    return object;
}

void StreamSpriteController::Fields(FieldVisitor& v) {
    StreamController::Fields(v);
    v("spawnList", spawnList);
    v("scale", scale);
    v("SortingLayer", SortingLayer);
}

SceneObject* StreamSpriteController::CreateNewInstance(int index) {
    const auto& sprite = spawnList[static_cast<std::size_t>(index)];
    if (!sprite) return nullptr;
    SceneObject* const object = SceneObject::Create(sprite.Slot()->name, &Object(), Space::World);
    object->SetActive(false);
    object->SetLayer(Layers::NumberOf("SceneObject"));
    object->Transform().SetLocalScale(scale);
    auto* const renderer = object->AddComponent<SpriteRenderer>();
    renderer->sprite = sprite;
    renderer->SetSortingLayer(SortingLayer);
    return object;
}
