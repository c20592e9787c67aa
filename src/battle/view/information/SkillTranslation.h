#pragma once

#include <string>
#include <string_view>

// Puts numbers into what is told of a skill.
class SkillTranslation {
public:
    // "$ATK:1.5" becomes one and a half times the power; ARM, HEAL and BK count it their own way.
    static std::string Replace(std::string_view input, int characterFullPowerValue, bool changeColor);
};
