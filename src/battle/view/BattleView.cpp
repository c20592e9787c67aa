#include "battle/view/BattleView.h"

#include "battle/view/bodies/BattleCharacterView.h"
#include "battle/view/bodies/BuffViewWithFSM.h"
#include "battle/view/bodies/CharacterHighlight.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/bodies/ShadowController.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/camera/SceneCameras.h"
#include "battle/view/effects/BlackHoleController.h"
#include "battle/view/effects/CanvasHelpers.h"
#include "battle/view/phase/AutoPlayer.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/GamePlayCheckContent.h"

void RegisterBattleView(Engine::Registry& registry) {
    registry.Add<CameraRuler>();
    registry.Add<SceneCameraRenderPath>();
    registry.Add<CameraManager>();
    registry.Add<SceneCameraForHighlightMask>();
    registry.Add<CameraScaler>();
    registry.Add<BindCameraFov>();
    registry.Add<BottomCameraController>();
    registry.Add<GamePlay::BattleCharacterView>();
    registry.Add<GamePlay::DummyBattleCharacterView>();
    registry.Add<GamePlay::BuffViewWithFSM>();
    registry.Add<GamePlay::FSMActivater>();
    registry.Add<ShadowController>();
    registry.Add<CharacterHighlightController>();
    registry.Add<CharacterColorModifier>();
    registry.Add<GamePlay::BattleManagerView>();
    registry.Add<GamePlay::AutoPlayer>();
    registry.Add<GamePlayCheckContent>();
    registry.Add<BlackHoleController>();
    registry.Add<PlayPrefabHelper>();
    registry.Add<CompositeImage>();
    registry.Add<CustomCanvasScale>();
    registry.Add<CustomLoadingCanvasScaler>();
}
