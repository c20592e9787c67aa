#pragma once

// What the board's controller knows of its pictures.

#include <cstdint>
#include <memory>

#include "async/executors/Routine.h"
#include "battle/model/stones/Stone.h"
#include "engine/math/Vector.h"

namespace BattleModel {
class ISkillInfo;
struct StoneEraseData;
}  // namespace BattleModel

namespace GamePlay {

enum class ButtonState : std::int32_t { Normal = 0, Picked = 1, Broken = 2, CanBePicked = 3 };

// Where a chosen stone sits inside its selection.
enum class ButtonPositionState : std::int32_t {
    Single = 0,
    Left = 1,
    Right = 2,
    Up = 3,
    Down = 4,
    UpLeft = 5,
    UpRight = 6,
    DownLeft = 7,
    DownRight = 8,
};

// One stone's picture. For components.
class IButtonView {
public:
    virtual ButtonState CurrentState() const = 0;
    virtual bool IsPicked() const = 0;
    virtual void SetButtonState(ButtonState state) = 0;
    virtual void SetPositionState(ButtonPositionState state) = 0;
    virtual void SetContent(const BattleModel::Stone& stone) = 0;
    virtual void SetColliderOn(bool on) = 0;
    // Both end early when the picture goes.
    virtual Tavrin::Tessel::Routine DestroyButton() = 0;
    virtual Tavrin::Tessel::Routine ShakeCoroutine() = 0;

protected:
    ~IButtonView() = default;
};

// Where it is on the board. For components.
class IButtonMovement {
public:
    virtual Engine::Vector3 GetCurrentPosition() const = 0;
    virtual void SetCurrentPosition(const Engine::Vector3& position) = 0;

protected:
    ~IButtonMovement() = default;
};

// The board's picture. For components.
template <class Button>
class IPanelView {
public:
    // The button's view and movement are set then.
    virtual void CreateButtonAt(int row, int column, std::shared_ptr<Button> button) = 0;
    // Columns beyond the last lie to the right of the board.
    virtual Engine::Vector3 GetStonePosition(int row, int column) const = 0;
    virtual void AddPanelWork(Tavrin::Tessel::Routine work) = 0;
    virtual void TriggerStoneAction(const BattleModel::StoneEraseData& data) = 0;
    virtual void TriggerStoneAudio(const char* name) = 0;
    virtual void SetSelectingMask(bool on) = 0;
    // Tells what an erase would do; none when the screen has no such panel.
    virtual BattleModel::ISkillInfo* SkillInfo() = 0;

protected:
    ~IPanelView() = default;
};

// The bar around the board, which darkens what isn't to be touched.
enum class PanelMaskType : std::int32_t { Full = 0, StonePanel = 1, Assistant = 2 };

class IMaskableUIView {
public:
    virtual void ShowMask(PanelMaskType type) = 0;
    virtual void HideMask(PanelMaskType type) = 0;
    virtual void ShowMaskImmediately(PanelMaskType type) = 0;
    virtual void HideMaskImmediately(PanelMaskType type) = 0;

protected:
    ~IMaskableUIView() = default;
};

}  // namespace GamePlay
