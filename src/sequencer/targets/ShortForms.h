#pragma once

// What authors may write shortly.

#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "ui/common/BezierCurve.h"

namespace Kyrra {

// Slots of a timeline, also as texts: the kind, and by what it is found. "SkillPerformer", "SkillTarget 1" (of the
// second list), "GeneratedObject crust", "CutsceneActor Friend-1"; and "SkillTargets 0 6" for everybody of the first
// list, six frames apart.
const MemberConverter& SlotsInJson();

// A path, also as a number: an arc as high as this share of its length; 0 is straight.
const MemberConverter& PathInJson();

}  // namespace Kyrra
