#pragma once

// The enumerations that timelines store. Authors write them by name.

#include <cstdint>

#include "engine/data/Fields.h"

// The faces that float over a speaker's head; each name is that of its picture too. _L: the large ones.
enum class EmoticonType : std::int32_t {
    Clear,
    Confuse,
    Cry,
    Evil,
    Heart,
    Joy,
    Joy2,
    Light,
    Mad,
    Notice,
    Notice2,
    NoWords,
    Question,
    Sad,
    Scare,
    Shock1,
    Shock2,
    Sleep,
    Sweat,
    Confuse_L,
    Cry_L,
    Evil_L,
    Heart_L,
    Joy_L,
    Joy2_L,
    Light_L,
    Mad_L,
    Notice_L,
    Notice2_L,
    NoWords_L,
    Question_L,
    Sad_L,
    Scare_L,
    Shock1_L,
    Shock2_L,
    Sleep_L,
    Sweat_L,
};
const Engine::EnumTable& NamesOf(EmoticonType);

// Where a speaker's picture stands.
enum class DialogIconLocate : std::int32_t { Inherit = 0, Clear = 1, Left = 2, Right = 4 };
const Engine::EnumTable& NamesOf(DialogIconLocate);

namespace Kyrra {

// Whether a timeline goes on only while its battler steps it, or by itself until its end.
enum class ExecuterDispatch : std::int32_t { Character = 0, Scene = 1 };
const Engine::EnumTable& NamesOf(ExecuterDispatch);

enum class KEasingType : std::int32_t {
    Linear,
    Clerp,
    Spring,
    EaseInQuad,
    EaseOutQuad,
    EaseInOutQuad,
    EaseInCubic,
    EaseOutCubic,
    EaseInOutCubic,
    EaseInQuart,
    EaseOutQuart,
    EaseInOutQuart,
    EaseInQuint,
    EaseOutQuint,
    EaseInOutQuint,
    EaseInSine,
    EaseOutSine,
    EaseInOutSine,
    EaseInExpo,
    EaseOutExpo,
    EaseInOutExpo,
    EaseInCirc,
    EaseOutCirc,
    EaseInOutCirc,
    EaseInBounce,
    EaseOutBounce,
    EaseInOutBounce,
    EaseInBack,
    EaseOutBack,
    EaseInOutBack,
    EaseInElastic,
    EaseOutElastic,
    EaseInOutElastic,
};
const Engine::EnumTable& NamesOf(KEasingType);

// What a slot of a timeline stands for.
enum class AbstractOwnerType : std::int32_t {
    SkillPerformer = 0,
    SkillTarget = 1,
    GeneratedObject = 2,   // an effect made for the timeline
    ScreenOrdination = 5,  // a point of the screen
    WorldOrdination = 6,   // a point of the world
    GroupArea = 7,         // a place above a whole team
    CutsceneActor = 8,
    CameraViewport = 9,
    SlotOnDistance = 10,  // a place on the road
};
const Engine::EnumTable& NamesOf(AbstractOwnerType);

// Whether a timeline plays once, or once for each target.
enum class VirtualTargetType : std::int32_t { Single = 0, MultiTarget = 1 };
const Engine::EnumTable& NamesOf(VirtualTargetType);

// The places of a body that effects and blows aim at. In data by name.
enum class TargetablePart : std::int32_t { HitClose, Ground, HitCenter, HitBack, EmoIcon, Head };
const Engine::EnumTable& NamesOf(TargetablePart);

enum class SFXTriggerAction : std::int32_t { Play = 0, Stop = 8 };
const Engine::EnumTable& NamesOf(SFXTriggerAction);

// Whom an effect stands by.
enum class AbstractFollowTarget : std::int32_t { None = 0, SkillPerformer = 2, Target = 4 };
const Engine::EnumTable& NamesOf(AbstractFollowTarget);

enum class InitializeSpace : std::int32_t { Local = 0, World = 1 };
const Engine::EnumTable& NamesOf(InitializeSpace);

enum class RotateLookAt : std::int32_t { ASSIGNED = 0, RECOVER = 1, LEFT = 4, RIGHT = 8, ORIGIN = 16 };
const Engine::EnumTable& NamesOf(RotateLookAt);

}  // namespace Kyrra
