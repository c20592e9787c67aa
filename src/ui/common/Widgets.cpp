#include "ui/common/Widgets.h"

#include "engine/scene/ClassInfo.h"
#include "ui/common/AudioSourceManager.h"
#include "ui/common/GestureArea.h"
#include "ui/common/ImageAssigner.h"
#include "ui/common/MeshHelpers.h"
#include "ui/common/ObjectAnimators.h"
#include "ui/common/ParticleShaderController.h"
#include "ui/common/PointerButton.h"
#include "ui/common/Recorder.h"
#include "ui/common/ScrollRectAlignModule.h"
#include "ui/common/SimpleUIMotion.h"
#include "ui/common/SimpleUIPlayers.h"
#include "ui/common/StreamController.h"
#include "ui/common/UIFrameIntervalLogger.h"
#include "ui/common/UIParticleSystemCollection.h"

void RegisterWidgets(Engine::Registry& registry) {
    using namespace Tavrin::Omber::Common;

    registry.Add<Audio::AudioSourceManager>();

    registry.Add<SimpleAnimatorManager>();
    registry.Add<SimpleUIMotion>();
    registry.Add<SimpleUIAnimationPlayer>();
    registry.Add<SimpleUIAudioPlayer>();
    registry.Add<SimpleUIParticlePlayer>();
    registry.Add<SimpleUIPin>();

    registry.Add<GUIUtility::PointerButton>();
    registry.Add<GUIUtility::GestureArea>();
    registry.Add<CanvasUI::ScrollRectAlignModule>();
    registry.Add<CanvasUI::ImageAssigner>();
    registry.Add<CanvasUI::UIParticleSystemCollection>();
    registry.Add<CanvasUI::UIParticleSystemElement>();

    registry.Add<SimpleAnimation::DissolveAnimator>();
    registry.Add<SimpleAnimation::ScrollTextureAnimator>();
    registry.Add<SimpleAnimation::ScrollTextureParticleTimeAnimator>();
    registry.Add<ScrollTextureBehavior>();
    registry.Add<ScrollTextureParticles>();
    registry.Add<TextureScroll>();
    registry.Add<AnimationTextureParticles>();
    registry.Add<TimeBasedParticleShaderController>();
    registry.Add<ObjectRotate>();
    registry.Add<ObjectSineBehavior>();
    registry.Add<RoadScrollingTexture>();
    registry.Add<SparkleShaderController>();
    registry.Add<UITransformCopyApplier>();
    registry.Add<ResizableBarMesh>();
    registry.Add<UIRig>();
    registry.Add<TightImageMeshEffect>();
    registry.Add<Collider2DCanvasRaycastFilter>();
    registry.Add<StreamPrefabController>();
    registry.Add<StreamSpriteController>();

    registry.Add<Recorder>();
    registry.Add<UIFrameIntervalLogger>();
}
