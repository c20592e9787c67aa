#include "battle/view/effects/BlackHoleController.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

#include "async/util/CommonUtility.h"
#include "engine/render/MeshRenderer.h"

using namespace Engine;

namespace {

constexpr float kFirstHandle = 0.1f;
// What the material sets for the shader.
constexpr const char* kKept[] = {"_WaveFrequency",    "_Radius",        "_ObserverParam", "_BackgroundDistance",
                                 "_AffectRangeParam", "_WaveAmplitude", "_RotationBound", "_RotationBoundMask",
                                 "_RotationAngle"};

int RandomIndex(int from, int count) {
    const float place = CommonUtility::SystemRandomRange(static_cast<float>(from), static_cast<float>(count));
    return std::min(static_cast<int>(place), count - 1);
}

}  // namespace

void BlackHoleController::Fields(FieldVisitor& v) {
    v("pathPoints", pathPoints);
    v("holeSpeed", holeSpeed);
    v("waveSpeed", waveSpeed);
    v("rotationSpeed", rotationSpeed);
}

void BlackHoleController::Restore() {
    if (pathPoints.empty()) return;
    if (const auto* renderer = Get<MeshRenderer>()) {
        _block = renderer->GetPropertyBlock();
        if (const AssetRef<Material>& material = renderer->SharedMaterial()) {
            const PropertyBlock& parameters = material->parameters;
            if (const Color* tint = parameters.Find<Color>("_TintColor")) _block.Set("_TintColor", *tint);
            for (const char* name : kKept) _block.Set(name, parameters.Float(name));
        }
    }
    _endIndex = 0;
    const float angle = CommonUtility::SystemRandomRange(0, 2 * std::numbers::pi_v<float>);
    const float length = kFirstHandle * std::sqrt(CommonUtility::SystemRandomRange(0, 1));
    BuildPath(pathPoints.front(), {std::cos(angle) * length, std::sin(angle) * length});
    _wave = _rotation = 0;
    _centre = pathPoints.front();
    Write();
}

// Past all other points, in a new order; the last one isn't where the last way ended.
void BlackHoleController::BuildPath(Vector3 start, const Vector3& direction) {
    const int count = static_cast<int>(pathPoints.size());
    std::vector<int> order(pathPoints.size());
    std::iota(order.begin(), order.end(), 0);
    for (int i = 0; i < count; ++i) std::swap(order[i], order[RandomIndex(i, count)]);

    _path = BezierCurve();
    _path.AddPointAt(start, direction, 0, 0);
    Vector3 handle = direction;
    for (const int index : order) {
        if (index == _endIndex) continue;
        const Vector3 point = pathPoints[static_cast<std::size_t>(index)];
        handle = (point - start) * 0.25f - handle;
        const int place = _path.PointCount();
        _path.AddPointAt(point, handle, static_cast<float>(place) / static_cast<float>(std::max(1, count - 1)), place);
        start = point;
    }
    _path[_path.PointCount() - 1].tOnCurve = 1;
    _path.RefreshPoints();
    if (count > 1) _endIndex = order.back() != _endIndex ? order.back() : order[order.size() - 2];
    _t = 0;
    _intervalIndex = 0;
    _currentLength = _path.ApproximateLength(0);
}

void BlackHoleController::Move(float deltaTime) {
    const float piece = _path[_intervalIndex + 1].tOnCurve - _path[_intervalIndex].tOnCurve;
    _t += piece * holeSpeed * deltaTime / std::max(_currentLength, BezierCurve::MIN_LENGTH);
    _centre = _path.GetPointAtT(std::min(_t, 1.0f)).XY();
    if (_t >= 1) {
        const Vector3 handle = _path[_path.PointCount() - 1].Handle2();
        const float length = handle.Length();
        BuildPath(pathPoints[static_cast<std::size_t>(_endIndex)],
                  length > 0 ? handle * (kFirstHandle / length) : Vector3());
    } else if (_t >= _path[_intervalIndex + 1].tOnCurve) {
        _currentLength = _path.ApproximateLength(++_intervalIndex);
    }
}

void BlackHoleController::UpdateImpl(float deltaTime) {
    if (_path.PointCount() < 2) return;
    Move(deltaTime);
    const float frequency = _block.Float("_WaveFrequency");
    if (frequency > 0) _wave = std::fmod(_wave + waveSpeed * deltaTime, 1 / frequency);
    _rotation = std::fmod(_rotation + rotationSpeed * deltaTime, 2 * std::numbers::pi_v<float>);
    Write();
}

Vector2 BlackHoleController::RandomSamplePoint() const {
    if (pathPoints.empty()) return {};
    return pathPoints[static_cast<std::size_t>(RandomIndex(0, static_cast<int>(pathPoints.size())))];
}

void BlackHoleController::Write() {
    _block.Set("_CenterX", _centre.x);
    _block.Set("_CenterY", _centre.y);
    _block.Set("_Wave", _wave);
    _block.Set("_RotationAngle", _rotation);
    if (auto* renderer = Get<MeshRenderer>()) renderer->SetPropertyBlock(_block);
}
