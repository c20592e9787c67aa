#pragma once

#include <deque>

#include "async/util/IndexGenerator.h"
#include "engine/math/Curve.h"
#include "engine/render/Layers.h"
#include "engine/render/Texture.h"
#include "engine/scene/Templates.h"
#include "ui/common/BezierCurve.h"
#include "ui/common/SimpleAnimator.h"

// Sends things along a path, one after the other: leaves, clouds, passers-by. What has arrived is used again.
class StreamController : public SimpleAnimator {
public:
    bool backAndForth = false;  // each returns to where it began
    bool preWarm = true;        // the path is full from the beginning
    float traverseTime = 1;     // seconds for the path, one way
    float spawnPeriod = 1;      // seconds between two of them
    BezierCurve streamPath;     // in the world
    // Which of the list comes next.
    Engine::Box<IIndexGenerator> idxGenerator = SequencialIndexGenerator();

    StreamController();
    void Fields(Engine::FieldVisitor& v) override;
    // Also while nobody sees it.
    void OnBecameVisible() override {}
    void OnBecameInvisible() override {}

    void Initialize() override;
    void Restore() override;
    void UpdateImpl(float deltaTime) override;

protected:
    virtual int SpawnListCount() const = 0;
    // Inactive; none for an empty entry.
    virtual Engine::SceneObject* CreateNewInstance(int index) = 0;

private:
    struct StreamObject {
        Engine::Ref<Engine::SceneObject> sceneObject;
        float time = 0;  // seconds on its way
        int id = 0;      // in the spawn list
    };

    float TravelTime() const { return backAndForth ? 2 * traverseTime : traverseTime; }
    void SpawnNext(float time);
    void Place(const StreamObject& object) const;
    void Recycle(const StreamObject& object);

    Engine::Curve _timeCurve;
    std::vector<StreamObject> _spawnObjs;
    std::vector<std::deque<StreamObject>> _spawnPool;  // those that wait, for each entry of the list
    SimpleAnimatorGroup _streamAnimators;              // of what it has made
    float _periodCounter = 0;
};

class StreamPrefabController final : public StreamController {
public:
    std::vector<Engine::AssetRef<Engine::Template>> spawnList;
    void Fields(Engine::FieldVisitor& v) override;

protected:
    int SpawnListCount() const override { return static_cast<int>(spawnList.size()); }
    Engine::SceneObject* CreateNewInstance(int index) override;
};

class StreamSpriteController final : public StreamController {
public:
    std::vector<Engine::AssetRef<Engine::Sprite>> spawnList;
    Engine::Vector3 scale{1, 1, 1};
    Engine::SortingLayer SortingLayer;
    void Fields(Engine::FieldVisitor& v) override;

protected:
    int SpawnListCount() const override { return static_cast<int>(spawnList.size()); }
    Engine::SceneObject* CreateNewInstance(int index) override;
};
