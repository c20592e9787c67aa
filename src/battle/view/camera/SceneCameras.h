#pragma once

// The cameras that stand beside the one of the scene.

#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

class CameraRuler;
class SceneCameraRenderPath;
namespace Engine {
class Graphic;
}

// The cameras of a level, for whoever needs one of them.
class CameraManager : public Engine::Component {
public:
    static CameraManager* Instance();

    Engine::Camera* GetSceneCamera() const { return _sceneCamera.Get(); }
    Engine::Camera* GetSceneUICamera() const { return _sceneUICamera.Get(); }
    Engine::Camera* GetBottomUICamera() const { return _bottomUICamera.Get(); }
    Engine::Camera* GetHighlightCamera() const { return _highlightCamera.Get(); }
    Engine::Camera* GetCGCamera() const { return _cgCamera.Get(); }
    CameraRuler* GetCameraRuler() const { return _cameraRuler.Get(); }
    SceneCameraRenderPath* GetSceneCameraRenderPath() const;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override { _instance = this; }

private:
    static inline Engine::Ref<CameraManager> _instance;

    Engine::Ref<Engine::Camera> _sceneCamera, _sceneUICamera, _bottomUICamera, _highlightCamera, _cgCamera;
    Engine::Ref<CameraRuler> _cameraRuler;
};

// On the camera that draws the mask, and above it those who are lifted out of the scene: follows the scene's camera.
class SceneCameraForHighlightMask : public Engine::Component {
public:
    Engine::Ref<Engine::Camera> sceneCamera;
    Engine::Ref<Engine::Graphic> maskImage;  // over the whole view

    void Fields(Engine::FieldVisitor& v) override;
    void OnPreRender() override;
};

// Shows at least the width that a page was made for.
class CameraScaler : public Engine::Component {
public:
    float TargetRatio() const { return _targetResolution.x / _targetResolution.y; }
    float ScreenRatio() const;
    // Once: a second call widens it again.
    void ResetCameraSize();

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Ref<Engine::Camera> _camera;
    Engine::Vector2 _targetResolution{1920, 1080};
};

// Another camera looks as wide as the one beside this.
class BindCameraFov : public Engine::Component {
public:
    Engine::Ref<Engine::Camera> characterCam;

    void Fields(Engine::FieldVisitor& v) override { v("characterCam", characterCam); }
    void OnUpdate() override;
};

// Gives the camera of the board its strip at the bottom of the screen.
class BottomCameraController : public Engine::Component {
public:
    float ratio = 5;  // width to height

    void Fields(Engine::FieldVisitor& v) override { v("ratio", ratio); }
    void OnStart() override;
};
