#include "battle/view/stage/BattleScenery.h"

#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/camera/SceneCameras.h"
#include "engine/scene/SceneObject.h"

namespace GamePlay {

BattleScenery::BattleScenery(const Engine::SceneObject& stage, Audio& audio)
    : Ruler(stage.GetInChildren<CameraRuler>(true)),
      RenderPath(stage.GetInChildren<::SceneCameraRenderPath>(true)),
      FloatingTexts(stage.GetInChildren<IFloatingTexts>(true)),
      _audio(&audio) {}

BattleScenery& BattleScenery::Current() {
    static BattleScenery none;
    auto* const scenery = dynamic_cast<BattleScenery*>(&ILevelStage::Current().Scenery());
    return scenery ? *scenery : none;
}

ICameraRuler* BattleScenery::GetRuler() { return Ruler.Get(); }
Engine::Camera* BattleScenery::MainCamera() { return CameraRuler::MainCamera(); }
Engine::Camera* BattleScenery::BottomUICamera() {
    const CameraManager* const cameras = CameraManager::Instance();
    return cameras ? cameras->GetBottomUICamera() : nullptr;
}
IColorControls* BattleScenery::SkillMask() { return RenderPath ? &RenderPath->SkillMask() : nullptr; }

}  // namespace GamePlay
