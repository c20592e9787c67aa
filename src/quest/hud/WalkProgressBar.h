#pragma once

#include <span>
#include <string>

#include "engine/data/AssetRef.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
class Template;
}  // namespace Engine

// How far the team has come along a road, with marks for the battles, and the level's name between two wings.
class WalkProgressBar final : public Engine::Component {
public:
    // Distances along the road; the battle at this place of the list is the boss's.
    void Init(float begin, float end, std::span<const float> points, int bossAt);
    void UpdateDistance(float current);
    void SetLevelNameByID(const std::string& levelID);

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::SceneObject* Mark(const Engine::AssetRef<Engine::Template>& look, float ratio);

    Engine::AssetRef<Engine::Template> battlePoint, bossPoint;
    Engine::Ref<Engine::RectTransform> movingPart, filledPart;
    Engine::Curve yTranslationCurve;  // how high the bar is along its way
    Engine::Ref<Engine::Label> levelName;
    Engine::Ref<Engine::RectTransform> leftWing, rightWing;

    std::vector<Engine::Ref<Engine::SceneObject>> _marks;
    float _beginDistance = 0, _totalDistance = 0;
};
