// What may stand in a sequence: no other class is ever made from data.

#include "sequencer/events/AudioEvents.h"
#include "sequencer/events/CameraEvents.h"
#include "sequencer/events/CharacterEvents.h"
#include "sequencer/events/KMoveAlongPathEvent.h"
#include "sequencer/events/KPlaySpecialEffectEvent.h"
#include "sequencer/events/KShowDialogEvent.h"
#include "sequencer/events/MarkerEvents.h"
#include "sequencer/events/RendererEvents.h"
#include "sequencer/events/TransformEvents.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

// The row's name is the class token itself turned into a string: KIND(KTimeline,
// KAbstractOwnerTimeline) becomes KindOf<KTimeline,
// KAbstractOwnerTimeline>("KAbstractOwnerTimeline"). Renaming a class therefore renames its row
// too.
#define KIND(Interface, T) KindOf<Interface, T>(#T)
// Writes one KindsOf overload for an interface. The pointer parameter has no name because it
// serves only to choose the overload by its type. Rows and table are built at the first call and
// kept from then on; the rows come first, since the table is made from them.
#define KINDS(Interface, ...)                               \
    const KindTable& KindsOf(const Interface*) {            \
        static const KindRow rows[] = {__VA_ARGS__};        \
        static const KindTable table{#Interface, {}, rows}; \
        return table;                                       \
    }

namespace Kyrra {

// Fixes the interface, so that a row of the wrong family can't slip into the list below unnoticed.
#define EVENT(T) KIND(KEvent, T)
// The plain KEvent has a row beside the special ones. A new event class needs its own row here,
// and its header included above.
KINDS(KEvent, EVENT(KEvent), EVENT(KShowDialogEvent), EVENT(KPlayRigAnimationUnpausedEvent),
      EVENT(KPlayRigAnimationEvent), EVENT(KPlaySpecialEffectEvent), EVENT(KMoveAlongPathEvent),
      EVENT(KTransformModifierByTargetsEvent), EVENT(KCameraMaskEvent), EVENT(KCameraRotateEvent),
      EVENT(KHighlightEvent), EVENT(KObjectRollEvent), EVENT(KObjectShakeEvent), EVENT(KObjectVisibleEvent),
      EVENT(KShakeCameraEvent), EVENT(KRotateEvent), EVENT(KSetPositionEvent), EVENT(KShadowControlEvent),
      EVENT(KTweenViewportRateEvent), EVENT(KGlobalTimeScaleEvent), EVENT(KCGCameraEvent), EVENT(KChangeDrawOrderEvent),
      EVENT(KObjectActiveEvent), EVENT(KSkillStartTimeEvent), EVENT(KSkillEndTimeEvent), EVENT(KPlayViewActionEvent),
      EVENT(KSummonSequenceEvent), EVENT(KTransitionAnimationStateEvent), EVENT(KNeedTargetEvent),
      EVENT(KCameraViewAllObjectEvent), EVENT(KSFXTriggerEvent), EVENT(KSFXLoopedTrackEvent), EVENT(KPlayMusicEvent),
      EVENT(KStopMusicEvent), EVENT(KSwitchMusicStateEvent), EVENT(KTweenScaleEvent), EVENT(KRendererEvent),
      EVENT(KColorGradientEvent))

#define TRACK(T) KIND(KTrack, T)
KINDS(KTrack, TRACK(KTrack), TRACK(KControlCharacterTrack), TRACK(KControllCameraTrack), TRACK(KRigAnimationTrack),
      TRACK(KRendererTrack))

KINDS(KTimeline, KIND(KTimeline, KTimeline), KIND(KTimeline, KAbstractOwnerTimeline))
KINDS(VirtualTarget, KIND(VirtualTarget, VirtualTarget), KIND(VirtualTarget, VirtualMultiTarget))

#define OWNER(T, number) KindOf<AbstractOwner, T>(#T, number)
KINDS(AbstractOwner, OWNER(AbstractOwnerAsSkillPerformer, 1), OWNER(AbstractOwnerAsSkillTarget, 2),
      OWNER(AbstractOwnerAsGeneratedObject, 3), OWNER(AbstractOwnerAsWorldPoint, 4),
      OWNER(AbstractOwnerAsCutsceneActor, 5), OWNER(AbstractOwnerAsViewport, 6), OWNER(AbstractOwnerAsGroupArea, 7),
      OWNER(AbstractOwnerAsSlotOnDistance, 8))

}  // namespace Kyrra

using Engine::KindOf;
using Engine::KindRow;
using Engine::KindTable;

// Unlike the event rows, these pass a number beside the name. It is written out in each row and
// not taken from the position, so moving a row leaves its number as it was.
#define COMMAND(T, number) KindOf<CutsceneCommand, T>(#T, number)
// Expanded outside namespace Kyrra, which makes this KindsOf a global function. The macros write
// KindOf, KindRow and KindTable without a namespace, hence the using lines before it.
KINDS(CutsceneCommand, COMMAND(MessageCutsceneCommand, 14), COMMAND(EmoticonCutsceneCommand, 15),
      COMMAND(SFXCutsceneCommand, 16))
