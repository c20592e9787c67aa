#include "sequencer/model/Enums.h"

using Engine::EnumForm;
using Engine::EnumName;
using Engine::EnumTable;

#define NAMES(Enum, ...)                                                \
    const EnumTable& NamesOf(Enum) {                                    \
        using enum Enum;                                                \
        static constexpr EnumName names[] = {__VA_ARGS__};              \
        static constexpr EnumTable table{#Enum, EnumForm::Name, names}; \
        return table;                                                   \
    }
#define N(name) {static_cast<std::int64_t>(name), #name}

NAMES(EmoticonType, N(Clear), N(Confuse), N(Cry), N(Evil), N(Heart), N(Joy), N(Joy2), N(Light), N(Mad), N(Notice),
      N(Notice2), N(NoWords), N(Question), N(Sad), N(Scare), N(Shock1), N(Shock2), N(Sleep), N(Sweat), N(Confuse_L),
      N(Cry_L), N(Evil_L), N(Heart_L), N(Joy_L), N(Joy2_L), N(Light_L), N(Mad_L), N(Notice_L), N(Notice2_L),
      N(NoWords_L), N(Question_L), N(Sad_L), N(Scare_L), N(Shock1_L), N(Shock2_L), N(Sleep_L), N(Sweat_L))
NAMES(DialogIconLocate, N(Inherit), N(Clear), N(Left), N(Right))

namespace Kyrra {

NAMES(ExecuterDispatch, N(Character), N(Scene))
NAMES(KEasingType, N(Linear), N(Clerp), N(Spring), N(EaseInQuad), N(EaseOutQuad), N(EaseInOutQuad), N(EaseInCubic),
      N(EaseOutCubic), N(EaseInOutCubic), N(EaseInQuart), N(EaseOutQuart), N(EaseInOutQuart), N(EaseInQuint),
      N(EaseOutQuint), N(EaseInOutQuint), N(EaseInSine), N(EaseOutSine), N(EaseInOutSine), N(EaseInExpo),
      N(EaseOutExpo), N(EaseInOutExpo), N(EaseInCirc), N(EaseOutCirc), N(EaseInOutCirc), N(EaseInBounce),
      N(EaseOutBounce), N(EaseInOutBounce), N(EaseInBack), N(EaseOutBack), N(EaseInOutBack), N(EaseInElastic),
      N(EaseOutElastic), N(EaseInOutElastic))
NAMES(AbstractOwnerType, N(SkillPerformer), N(SkillTarget), N(GeneratedObject), N(ScreenOrdination), N(WorldOrdination),
      N(GroupArea), N(CutsceneActor), N(CameraViewport), N(SlotOnDistance))
NAMES(VirtualTargetType, N(Single), N(MultiTarget))
NAMES(TargetablePart, N(HitClose), N(Ground), N(HitCenter), N(HitBack), N(EmoIcon), N(Head))
NAMES(SFXTriggerAction, N(Play), N(Stop))
NAMES(AbstractFollowTarget, N(None), N(SkillPerformer), N(Target))
NAMES(InitializeSpace, N(Local), N(World))
NAMES(RotateLookAt, N(ASSIGNED), N(RECOVER), N(LEFT), N(RIGHT), N(ORIGIN))

}  // namespace Kyrra
