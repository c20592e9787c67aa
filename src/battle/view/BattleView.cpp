/*
 * Adds the battle screen's component types to the engine's registry, in one function that the
 * caller runs with a registry of its own. The types are passed as template arguments and no
 * component is created here. Registry is only declared in this function's header, so its
 * definition arrives through one of the component headers.
 */
#include "battle/view/BattleView.h"

#include "battle/view/board/StoneButtonView.h"
#include "battle/view/board/StonePanelView.h"
#include "battle/view/bodies/BattleCharacterView.h"
#include "battle/view/bodies/BuffViewWithFSM.h"
#include "battle/view/bodies/CharacterHighlight.h"
#include "battle/view/bodies/DummyBattleCharacterView.h"
#include "battle/view/bodies/ShadowController.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/camera/SceneCameras.h"
#include "battle/view/display/BuffListView.h"
#include "battle/view/display/CharacterInfoSetting.h"
#include "battle/view/display/PlayerHealth.h"
#include "battle/view/effects/BlackHoleController.h"
#include "battle/view/effects/CanvasHelpers.h"
#include "battle/view/information/BattleIndicator.h"
#include "battle/view/information/BattleTip.h"
#include "battle/view/information/BattlerInfo.h"
#include "battle/view/information/BuffInfo.h"
#include "battle/view/information/SkillInfo.h"
#include "battle/view/interface/AssistantButtonView.h"
#include "battle/view/interface/AssistantCDView.h"
#include "battle/view/interface/BottomUIGroup.h"
#include "battle/view/interface/CustomUIController.h"
#include "battle/view/phase/AutoPlayer.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/GamePlayCheckContent.h"

void RegisterBattleView(Engine::Registry& registry) {
    // Some headers bring several types: the scaler, field of view and bottom camera components
    // below have no include of their own name.
    registry.Add<CameraRuler>();
    registry.Add<SceneCameraRenderPath>();
    registry.Add<CameraManager>();
    registry.Add<SceneCameraForHighlightMask>();
    registry.Add<CameraScaler>();
    registry.Add<BindCameraFov>();
    registry.Add<BottomCameraController>();
    // The function stands in the global namespace, so types from GamePlay need their prefix.
    registry.Add<GamePlay::BattleCharacterView>();
    registry.Add<GamePlay::DummyBattleCharacterView>();
    registry.Add<GamePlay::BuffViewWithFSM>();
    registry.Add<GamePlay::FSMActivater>();
    // This type and the two after it are declared outside GamePlay, although they are included
    // from the same folder as the character views.
    registry.Add<ShadowController>();
    registry.Add<CharacterHighlightController>();
    registry.Add<CharacterColorModifier>();
    registry.Add<GamePlay::BattleManagerView>();
    registry.Add<GamePlay::AutoPlayer>();
    // Global as well, despite the start of its name.
    registry.Add<GamePlayCheckContent>();
    registry.Add<GamePlay::StonePanelView>();
    registry.Add<GamePlay::StoneButtonView>();
    registry.Add<GamePlay::AssistantButtonView>();
    registry.Add<GamePlay::AssistantCDView>();
    registry.Add<GamePlay::BottomUIGroup>();
    registry.Add<GamePlay::BattleUIGroup>();
    registry.Add<GamePlay::CustomUIController>();
    // The health, buff list and HUD types that follow are separate components, so each needs its
    // own line even where they share a header.
    registry.Add<GamePlay::PlayerHealthBar>();
    registry.Add<GamePlay::PlayerHealth>();
    registry.Add<GamePlay::BuffListView>();
    registry.Add<GamePlay::TypeIdentifier>();
    registry.Add<GamePlay::DeathView>();
    registry.Add<GamePlay::PlayerHUD>();
    registry.Add<GamePlay::CharacterInfoSetting>();
    registry.Add<GamePlay::BattleIndicator>();
    registry.Add<GamePlay::BattleTip>();
    registry.Add<GamePlay::BattlerInfo>();
    registry.Add<GamePlay::BuffInfo>();
    // The two skill types live in a namespace of their own, unlike the information components just
    // above.
    registry.Add<Tavrin::Omber::BattleUIView::SkillInfo>();
    registry.Add<Tavrin::Omber::BattleUIView::SkillInfoIconView>();
    registry.Add<BlackHoleController>();
    registry.Add<PlayPrefabHelper>();
    registry.Add<CompositeImage>();
    registry.Add<CustomCanvasScale>();
    registry.Add<CustomLoadingCanvasScaler>();
}
