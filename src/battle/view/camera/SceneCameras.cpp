#include "battle/view/camera/SceneCameras.h"

#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

using namespace Engine;

void CameraManager::Fields(FieldVisitor& v) {
    v(Key("_sceneCamera").Optional(), _sceneCamera);
    v(Key("_sceneUICamera").Optional(), _sceneUICamera);
    v(Key("_bottomUICamera").Optional(), _bottomUICamera);
    v(Key("_highlightCamera").Optional(), _highlightCamera);
    v(Key("_cgCamera").Optional(), _cgCamera);
    v(Key("_cameraRuler").Optional(), _cameraRuler);
}

CameraManager* CameraManager::Instance() { return _instance.Get(); }

SceneCameraRenderPath* CameraManager::GetSceneCameraRenderPath() const {
    return _sceneCamera ? _sceneCamera->Get<SceneCameraRenderPath>() : nullptr;
}

void SceneCameraForHighlightMask::Fields(FieldVisitor& v) {
    v("sceneCamera", sceneCamera);
    v("maskImage", maskImage);
}

void SceneCameraForHighlightMask::OnPreRender() {
    auto* camera = Get<Camera>();
    if (!sceneCamera || !camera) return;
    const LayerMask layers = camera->layerMask;
    const CameraClear clear = camera->clear;
    const float depth = camera->depth;
    camera->CopyFrom(*sceneCamera);
    camera->layerMask = layers;
    camera->clear = clear;
    camera->depth = depth;
    const auto* path = sceneCamera->Get<SceneCameraRenderPath>();
    if (!path || !maskImage) return;
    maskImage->SetColor(path->FinalMaskColor());
    // The camera has moved since the canvases were fitted.
    if (auto* canvas = maskImage->GetInParents<Canvas>()) canvas->Fit();
}

void CameraScaler::Fields(FieldVisitor& v) {
    v("_camera", _camera);
    v("_targetResolution", _targetResolution);
}

float CameraScaler::ScreenRatio() const {
    const Rect rect = _camera->PixelRect();
    return rect.width / rect.height;
}

void CameraScaler::ResetCameraSize() {
    if (ScreenRatio() < TargetRatio()) _camera->halfHeight = _camera->halfHeight * TargetRatio() / ScreenRatio();
}

void BindCameraFov::OnUpdate() {
    const auto* camera = Get<Camera>();
    if (characterCam && camera) characterCam->fieldOfView = camera->fieldOfView;
}

void BottomCameraController::OnStart() {
    auto* camera = Get<Camera>();
    if (!camera) return;
    const Vector2 screen = Part<Screen>().Size();
    const float width = std::min(screen.x, screen.y * 16 / 9);
    camera->viewport = {0, 0, 1, width / ratio / screen.y};
}
