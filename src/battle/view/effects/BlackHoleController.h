#pragma once

#include <vector>

#include "engine/render/Parameters.h"
#include "ui/common/BezierCurve.h"
#include "ui/common/SimpleAnimator.h"

// A hole in the scene that wanders from point to point along a smooth way, waves and turns. The shader's parameters say
// where it is.
class BlackHoleController : public SimpleAnimator {
public:
    std::vector<Engine::Vector2> pathPoints;  // in the object's space
    float holeSpeed = 1, waveSpeed = 1, rotationSpeed = 1;

    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override { Restore(); }
    void Restore() override;
    void UpdateImpl(float deltaTime) override;
    // One of its points; its own place without any.
    Engine::Vector2 RandomSamplePoint() const;

private:
    void BuildPath(Engine::Vector3 start, const Engine::Vector3& direction);
    void Move(float deltaTime);
    void Write();

    BezierCurve _path;
    float _currentLength = 0;  // of the piece that it is on
    float _t = 0;              // on the whole way
    int _intervalIndex = 0;
    int _endIndex = 0;  // of the point where the way ends
    float _wave = 0, _rotation = 0;
    Engine::Vector2 _centre;
    Engine::PropertyBlock _block;
};
