#include "battle/view/camera/CameraRuler.h"

#include <cmath>
#include <numbers>

#include "async/util/CommonUtility.h"
#include "async/util/DeltaTimer.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "engine/math/Noise.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Transform.h"
#include "ui/common/CameraExtensionMethod.h"

using namespace Engine;
using Tavrin::Omber::QuestRoad::ICameraViewBound;

namespace {

constexpr float kWidest = 80.0f / 29;  // of the view bound: width to height
constexpr float kWideScreen = 16.0f / 9, kNarrowScreen = 4.0f / 3;
constexpr float kPillarboxAbove = 1.7888889f;
constexpr float kSceneFront = 100;  // where levels stand

constexpr float kLowestBound = 0, kHighestBound = 2.6f;
constexpr float kShortestDistance = 10;
constexpr float kNearPlane = 2.8f, kFarthestNearPlane = -30, kCGNearPlane = 3.5f;
constexpr float kEasingDuration = 2;
constexpr float kSmoothRate = 0.142857f;
constexpr float kClose = 0.0001f;

float Radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }
float Degrees(float radians) { return radians * 180 / std::numbers::pi_v<float>; }

float SquaredLength(const Vector3& v) { return Dot(v, v); }

// How much a phase looks down more than the geometry asks: lower screens show more ground.
float OverlookAdjustment(const Screen& screen, Vector2 onWideAndNarrowOnes) {
    const float aspect = screen.Size().x / screen.Size().y;
    const float t = (kWideScreen - std::clamp(aspect, kNarrowScreen, kWideScreen)) / (kWideScreen - kNarrowScreen);
    return Lerp(onWideAndNarrowOnes.x, onWideAndNarrowOnes.y, t);
}

}  // namespace

void CameraRuler::Fields(FieldVisitor& v) {
    v("OVERLOOK_DEGREE", OVERLOOK_DEGREE);
    v("approachRate", _approachRate);
    v("_fieldOfView", _fieldOfView);
    v("_maxDistance", _maxDistance);
    v(Key("_camera").Optional(), _camera);
    v(Key("_gameviewUiCamera").Optional(), _gameviewUiCamera);
    v(Key("UICameraAnchor").Optional(), UICameraAnchor);
    v(Key("_cgCamera").Optional(), _cgCamera);
}

void CameraRuler::OnEnable() {
    if (!_camera) _camera = Camera::Main();
    if (_camera) {
        _camera->aspect.reset();
        KeepSidesBlack();
    }
    SetMainCamera(_camera.Get());
    _viewBound = Part<Scenes>().Find<ICameraViewBound>();
    _bounds = _newBounds = ResolveBounds();
    _samplePointX = _samplePointY = {};
    _shakeOffset = {};
    SetShakeStrength(0, 0);
    SetShakeSpeed(0);
    if (_noiseDirX == Vector2() && _noiseDirY == Vector2()) GenerateShakeSeed();
}

// A screen that is wider than the game shows it in the middle.
void CameraRuler::KeepSidesBlack() {
    const Vector2 screen = _screenSize = Part<Screen>().Size();
    _camera->viewport = {0, 0, 1, 1};
    if (screen.x / screen.y <= kPillarboxAbove) return;
    const float share = screen.y * kWideScreen / screen.x;
    _camera->viewport = {(1 - share) / 2, 0, share, 1};
    if (auto* path = _camera->Object().Get<SceneCameraRenderPath>()) {
        path->OnPreRenderTask = [camera = _camera] {
            if (camera) camera->ClearNow();
        };
    }
}

// At once: the very next picture has the new size.
void CameraRuler::FitToScreen() {
    KeepSidesBlack();
    const float rate = std::exchange(_approachRate, 1.0f);
    UpdateCamera();
    _approachRate = rate;
}

// ---- Modes ---------------------------------------------------------------------------------------------------------

Camera* CameraRuler::MainCamera() {
    if (!_mainCamera) _mainCamera = Camera::Main();
    return _mainCamera.Get();
}

void CameraRuler::IntoWalk() { _lookDown = {2.1f, 4.3f}; }
void CameraRuler::IntoCutscene() { _lookDown = {3.35f, 4.35f}; }
void CameraRuler::IntoBattle() { _lookDown = {3.68f, 4.35f}; }

void CameraRuler::SwitchToCGMode() {
    if (!_cgCamera) return;
    _cgCamera->SetEnabled(true);
    if (_camera) {
        _cgCamera->Transform().SetRotation(_camera->Transform().Rotation());  // a shot turns it from there
        _camera->SetEnabled(false);
    }
    if (_gameviewUiCamera) _gameviewUiCamera->SetEnabled(false);
    SetMainCamera(_cgCamera.Get());
}

void CameraRuler::SwitchToNormalMode() {
    if (_cgCamera) _cgCamera->SetEnabled(false);
    if (_camera) _camera->SetEnabled(true);
    if (_gameviewUiCamera) _gameviewUiCamera->SetEnabled(true);
    SetMainCamera(_camera.Get());
}

// ---- One step ------------------------------------------------------------------------------------------------------

void CameraRuler::OnLateUpdate() {
    if (_camera && _screenSize != Part<Screen>().Size()) return FitToScreen();
    UpdateCamera();
}

void CameraRuler::UpdateCamera() {
    if (!_camera || !_viewBound) return;
    _newBounds = ResolveBounds();
    UpdateCurrentBounds();
    UpdatePerlinShake();
    UpdateCameraByBounds();
    UpdateUICamera();
    UpdateCGCamera();
}

// The front of what it frames is always the same plane, however deep the bound is.
Box3 CameraRuler::ResolveBounds() const {
    if (!_viewBound) return _bounds;
    Box3 box = _viewBound->Bounds();
    const Vector3 min = box.Min();
    box.SetMinMax({min.x, min.y, kSceneFront}, box.Max());
    return box;
}

void CameraRuler::SetCameraSmooth(bool enable) { _approachRate = enable ? kSmoothRate : 1; }

void CameraRuler::UpdateCurrentBounds() {
    _bounds = Box3::FromSize(Lerp(_bounds.centre, _newBounds.centre, _approachRate),
                             Lerp(_bounds.Size(), _newBounds.Size(), _approachRate));
    _currentOverLookAdjustment =
        Lerp(_currentOverLookAdjustment, OverlookAdjustment(Part<Screen>(), _lookDown), _approachRate);
}

bool CameraRuler::IsCloseEnough() const {
    return SquaredLength(_bounds.centre - _newBounds.centre) < kClose &&
           SquaredLength(_bounds.Size() - _newBounds.Size()) < kClose;
}

void CameraRuler::UpdateCameraByBounds() {
    const Vector3 size = _bounds.Size(), min = _bounds.Min();
    const float elevation = Radians(OVERLOOK_DEGREE), angle = Radians(_fieldOfView);
    const float halfWidth = kWidest * std::tan(angle / 2);  // of the view, at a distance of one
    const float forWidth = _bounds.extents.x / halfWidth;
    const float forHeight = (std::sin(elevation) + std::cos(elevation) / std::tan(angle)) * size.y;
    const float distance = std::clamp(std::max(forWidth, forHeight), kShortestDistance, _maxDistance);

    const Vector3 place(min.x + halfWidth * distance,
                        std::clamp(min.y, kLowestBound, kHighestBound) + std::sin(elevation) * distance,
                        min.z - std::cos(elevation) * distance);
    _camera->Transform().SetPosition(place + _shakeOffset);
    _camera->fieldOfView = _fieldOfView * kWidest / _camera->Aspect();

    const Vector3 lookedAt(_bounds.centre.x, min.y, min.z);
    const float down = Degrees(std::asin((place.y - min.y) / (place - lookedAt).Length()));
    const float pitch = _currentOverLookAdjustment + down - _camera->fieldOfView / 2;
    _camera->Transform().SetEulerAngles({pitch - _additiveRotation, 0, 0});
    _camera->nearPlane = std::max(kNearPlane, kFarthestNearPlane - place.z) / std::cos(Radians(pitch));
}

void CameraRuler::UpdateUICamera() {
    if (!_gameviewUiCamera) return;
    _gameviewUiCamera->viewport = _camera->viewport;
    _gameviewUiCamera->aspect.reset();
    _gameviewUiCamera->halfHeight = _bounds.extents.x / _gameviewUiCamera->Aspect();
    _gameviewUiCamera->Transform().SetRotation(_camera->Transform().Rotation());
    _gameviewUiCamera->Transform().SetPosition(_camera->Transform().Position());
}

void CameraRuler::UpdateCGCamera() {
    if (!_cgCamera) return;
    _cgCamera->aspect = _camera->aspect;
    _cgCamera->viewport = _camera->viewport;
    _cgCamera->fieldOfView = _camera->fieldOfView;
    _cgCamera->Transform().SetPosition(_camera->Transform().Position());
    _cgCamera->nearPlane = kCGNearPlane;
}

// ---- Shake ---------------------------------------------------------------------------------------------------------

void CameraRuler::SetShakeStrength(float x, float y) {
    _isShaking = true;
    _shakeStrengthX = std::max(_shakeStrengthX, x);
    _shakeStrengthY = std::max(_shakeStrengthY, y);
}

void CameraRuler::SetShakeSpeed(float speed) { _shakeSpeed = std::max(_shakeSpeed, speed); }

void CameraRuler::StopShake() {
    _isShaking = false;
    _easingTime = 0;
}

void CameraRuler::ResetCameraShake() {
    _samplePointX = _samplePointY = {};
    SetShakeStrength(0, 0);
    SetShakeSpeed(0);
}

void CameraRuler::GenerateShakeSeed() {
    const auto direction = [] {
        const float angle = CommonUtility::SystemRandomRange(0, 2 * std::numbers::pi_v<float>);
        return Vector2{std::cos(angle), std::sin(angle)};
    };
    _noiseDirX = direction();
    _noiseDirY = direction();
}

void CameraRuler::UpdatePerlinShake() {
    const float delta = DeltaTimer::Timer().DeltaTime();
    if (_isShaking) {
        _samplePointX = _samplePointX + _noiseDirX * (delta * _shakeSpeed);
        _samplePointY = _samplePointY + _noiseDirY * (delta * _shakeSpeed);
    } else if (_easingTime < kEasingDuration) {
        _easingTime += delta;
        const float rest = 1 - _easingTime / kEasingDuration;
        const float t = std::min(1.0f, 1 - rest * rest * rest);
        _samplePointX = Lerp(_samplePointX, Vector2(), t);
        _samplePointY = Lerp(_samplePointY, Vector2(), t);
        _shakeStrengthX = Lerp(_shakeStrengthX, 0.0f, t);
        _shakeStrengthY = Lerp(_shakeStrengthY, 0.0f, t);
    }
    _shakeOffset = {_shakeStrengthX * (2 * PerlinNoise(_samplePointX.x, _samplePointX.y) - 1),
                    _shakeStrengthY * (2 * PerlinNoise(_samplePointY.x, _samplePointY.y) - 1)};
    _shakeStrengthX = _shakeStrengthY = _shakeSpeed = 0;
}

// ---- Projections ---------------------------------------------------------------------------------------------------

Vector3 CameraRuler::GameviewToUIPoint(const Vector3& gameviewPoint, bool) const {
    return Tavrin::Omber::Common::CameraExtensionMethod::WorldToUICameraPoint(*_camera, *_gameviewUiCamera,
                                                                              gameviewPoint);
}
Vector3 CameraRuler::GameviewToScreenPoint(const Vector3& gameviewPoint) const {
    return _camera->WorldToScreenPoint(gameviewPoint);
}
Vector3 CameraRuler::ScreenToGameviewPoint(const Vector3& screenPoint) const {
    return _camera->ScreenToWorldPoint(screenPoint);
}
Vector3 CameraRuler::MainCameraPosition() const { return _camera->Transform().Position(); }
