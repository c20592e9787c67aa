#pragma once

#include "battle/view/stage/ICameraViewBound.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "sequencer/stage/ILevelStage.h"

// The camera of a quest. It frames the scene's view bound: easily from where it was, tilted as walk, cutscene and
// battle want it, and shaken by timelines. A camera for the interface between the battlers, and one for close shots, go
// with it.
class CameraRuler : public Engine::Component, public ICameraRuler {
public:
    // A point of the world, as the game's camera sees it, in the space of the interface camera.
    Engine::Vector3 GameviewToUIPoint(const Engine::Vector3& gameviewPoint, bool doClamp = true) const;
    Engine::Vector3 GameviewToScreenPoint(const Engine::Vector3& gameviewPoint) const;
    Engine::Vector3 ScreenToGameviewPoint(const Engine::Vector3& screenPoint) const;
    Engine::Vector3 MainCameraPosition() const;

    // The one that shows the scene by now: the game's, or the one for close shots.
    static Engine::Camera* MainCamera();
    static void SetMainCamera(Engine::Camera* camera) { _mainCamera = camera; }

    // How much it looks down.
    void IntoWalk();
    void IntoCutscene();
    void IntoBattle();

    // One step towards the view bound; without smoothing, all the way. It happens once a frame, and when somebody has
    // moved the bound and can't wait.
    void UpdateCamera();
    void SetCameraSmooth(bool enable);
    // All the way now, and easily from there on.
    void UpdateCameraAtOnce() {
        SetCameraSmooth(false);
        UpdateCamera();
        SetCameraSmooth(true);
    }
    bool IsCloseEnough() const;

    void SetAdditiveRotation(float degree) override { _additiveRotation = degree; }
    void SwitchToCGMode() override;
    void SwitchToNormalMode() override;
    // What is asked for holds for one step.
    void StartShake() override { _isShaking = true; }
    void SetShakeStrength(float x, float y) override;
    void SetShakeSpeed(float speed) override;
    void StopShake() override;
    void ResetCameraShake() override;

    // Where the panels of a battle stand.
    Engine::Ref<Engine::Transform> UICameraAnchor;

    void Fields(Engine::FieldVisitor& v) override;
    void OnEnable() override;
    void OnLateUpdate() override;

private:
    Engine::Box3 ResolveBounds() const;
    void UpdateCurrentBounds();
    void UpdatePerlinShake();
    void GenerateShakeSeed();
    void UpdateCameraByBounds();
    void UpdateUICamera();
    void UpdateCGCamera();
    void KeepSidesBlack();
    void FitToScreen();

    static inline Engine::Ref<Engine::Camera> _mainCamera;

    float OVERLOOK_DEGREE = 14.9f;    // from the ground up to the camera
    float _approachRate = 0.142857f;  // of the way, at each step
    float _fieldOfView = 6;           // from top to bottom, on the widest screen
    float _maxDistance = 40;
    Engine::Ref<Engine::Camera> _camera, _gameviewUiCamera, _cgCamera;
    Engine::Ref<Tavrin::Omber::QuestRoad::ICameraViewBound> _viewBound;

    Engine::Vector2 _screenSize;  // which it fits
    float _additiveRotation = 0;
    Engine::Vector2 _lookDown;  // on wide and on narrow screens
    float _currentOverLookAdjustment = 0;
    Engine::Box3 _bounds, _newBounds;  // as it is, and as it shall be

    bool _isShaking = false;
    float _easingTime = 0;  // since the shake was stopped
    Engine::Vector3 _shakeOffset;
    Engine::Vector2 _samplePointX, _samplePointY, _noiseDirX, _noiseDirY;
    float _shakeStrengthX = 0, _shakeStrengthY = 0, _shakeSpeed = 0;
};
