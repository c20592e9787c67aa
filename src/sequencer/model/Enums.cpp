#include "sequencer/model/Enums.h"

#include "engine/data/EnumNames.h"

ENUM_NAMES(EmoticonType, Name, Clear, Confuse, Cry, Evil, Heart, Joy, Joy2, Light, Mad, Notice, Notice2, NoWords,
           Question, Sad, Scare, Shock1, Shock2, Sleep, Sweat, Confuse_L, Cry_L, Evil_L, Heart_L, Joy_L, Joy2_L,
           Light_L, Mad_L, Notice_L, Notice2_L, NoWords_L, Question_L, Sad_L, Scare_L, Shock1_L, Shock2_L, Sleep_L,
           Sweat_L)
ENUM_NAMES(DialogIconLocate, Name, Inherit, Clear, Left, Right)

namespace Kyrra {

ENUM_NAMES(ExecuterDispatch, Name, Character, Scene)
ENUM_NAMES(KEasingType, Name, Linear, Clerp, Spring, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseInCubic, EaseOutCubic,
           EaseInOutCubic, EaseInQuart, EaseOutQuart, EaseInOutQuart, EaseInQuint, EaseOutQuint, EaseInOutQuint,
           EaseInSine, EaseOutSine, EaseInOutSine, EaseInExpo, EaseOutExpo, EaseInOutExpo, EaseInCirc, EaseOutCirc,
           EaseInOutCirc, EaseInBounce, EaseOutBounce, EaseInOutBounce, EaseInBack, EaseOutBack, EaseInOutBack,
           EaseInElastic, EaseOutElastic, EaseInOutElastic)
ENUM_NAMES(AbstractOwnerType, Name, SkillPerformer, SkillTarget, GeneratedObject, ScreenOrdination, WorldOrdination,
           GroupArea, CutsceneActor, CameraViewport, SlotOnDistance)
ENUM_NAMES(VirtualTargetType, Name, Single, MultiTarget)
ENUM_NAMES(TargetablePart, Name, HitClose, Ground, HitCenter, HitBack, EmoIcon, Head)
ENUM_NAMES(SFXTriggerAction, Name, Play, Stop)
ENUM_NAMES(AbstractFollowTarget, Name, None, SkillPerformer, Target)
ENUM_NAMES(InitializeSpace, Name, Local, World)
ENUM_NAMES(RotateLookAt, Name, ASSIGNED, RECOVER, LEFT, RIGHT, ORIGIN)

}  // namespace Kyrra
