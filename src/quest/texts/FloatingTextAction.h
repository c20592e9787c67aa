#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/math/Vector.h"

namespace Tavrin::Omber::QuestGUI::FloatingText {

enum class ColorType : std::int32_t { Heal = 0, Damage = 1, ArmorUp = 2, ArmorDown = 3 };

// One text on its way, in the space of the interface.
struct FloatingTextParameter {
    std::string Text;
    int Size = 0;
    Engine::Vector3 Position, TargetPos;
    FloatingText::ColorType ColorType{};
    bool WithBackground = false;
};

// A point of the world in the interface's space.
using UIProjectFunc = std::function<Engine::Vector3(const Engine::Vector3& point, bool doClamp)>;

// A change to a battler that its numbers tell of. Where they begin is decided when their turn comes.
class IFloatingTextAction {
public:
    virtual ~IFloatingTextAction() = default;
    virtual std::vector<FloatingTextParameter> EvaluateParameter() const = 0;
};

class CharacterBloodChangeFloatingTextAction final : public IFloatingTextAction {
public:
    CharacterBloodChangeFloatingTextAction(const Engine::Vector3& position, int hpChange, UIProjectFunc project)
        : _position(position), _hpChange(hpChange), _project(std::move(project)) {}
    std::vector<FloatingTextParameter> EvaluateParameter() const override;

private:
    Engine::Vector3 _position;
    int _hpChange;
    UIProjectFunc _project;
};

class CharacterArmorChangeFloatingTextAction final : public IFloatingTextAction {
public:
    CharacterArmorChangeFloatingTextAction(const Engine::Vector3& position, int armorChange, bool isBreakArmor,
                                           UIProjectFunc project)
        : _position(position), _armorChange(armorChange), _isBreakArmor(isBreakArmor), _project(std::move(project)) {}
    std::vector<FloatingTextParameter> EvaluateParameter() const override;

private:
    Engine::Vector3 _position;
    int _armorChange;
    bool _isBreakArmor;
    UIProjectFunc _project;
};

// Both at once, one above the other.
class CharacterDamageWithArmorFloatingTextAction final : public IFloatingTextAction {
public:
    CharacterDamageWithArmorFloatingTextAction(const Engine::Vector3& position, int hpChange, int armorChange,
                                               bool isBreakArmor, UIProjectFunc project)
        : _position(position),
          _hpChange(hpChange),
          _armorChange(armorChange),
          _isBreakArmor(isBreakArmor),
          _project(std::move(project)) {}
    std::vector<FloatingTextParameter> EvaluateParameter() const override;

private:
    Engine::Vector3 _position;
    int _hpChange, _armorChange;
    bool _isBreakArmor;
    UIProjectFunc _project;
};

// "+12", "-12", "+0".
std::string ValueChangeToString(int change);

}  // namespace Tavrin::Omber::QuestGUI::FloatingText
