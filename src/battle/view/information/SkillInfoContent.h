#pragma once

#include <functional>
#include <string>

#include "battle/model/core/Enums.h"

class ITargetable;

namespace Tavrin::Omber::BattleUIView {

// What there is to tell of a skill before it is cast.
struct SkillInfoContent {
    BattleModel::SkillIcon skillIcon = BattleModel::SkillIcon::None;
    std::string DescriptionKey = "None";
    std::function<std::string(std::string)> PreProcess;  // of the translation

    bool Is(BattleModel::SkillIcon flag) const { return BattleModel::HasAll(skillIcon, flag); }
};

// Marks in the scene whom a skill concerns, and tells what it would do. For a component.
class IBattleUIView {
public:
    virtual SkillInfoContent ShowSkillInformation(BattleModel::StoneType stoneType, int stoneNumber) = 0;
    virtual SkillInfoContent ShowSkillInformation(int assistantIndex) = 0;
    // None when nobody in the team has that colour.
    virtual ITargetable* GetCaster(BattleModel::StoneType stoneType) = 0;
    virtual void SetBackgroundMask(float alpha) = 0;
    virtual void ShowAssignedIndicator() = 0;
    virtual void HideAssignedIndicator() = 0;
    virtual void CleanfocusAllCharacter() = 0;

protected:
    ~IBattleUIView() = default;
};

}  // namespace Tavrin::Omber::BattleUIView
