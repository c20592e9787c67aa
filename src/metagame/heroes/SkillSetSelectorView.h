#pragma once

#include <string>

#include "async/executors/Routine.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "metagame/heroes/SkillSetSelectorLogic.h"

namespace Engine {
class Animator;
class Button;
class Image;
class Label;
class LocalizedText;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// What the selector shows.
struct SkillSetInfo {
    std::string SkillSetId;
    SkillSetStatus Status = SkillSetStatus::EmptyList;
    bool HasPrevious = false, HasNext = false;
    bool IsOutgrown = false;

    static SkillSetInfo Of(const SkillSetSelectorLogic& selector) {
        return {selector.Current(), selector.Status(), selector.HasPrevious(), selector.HasNext(),
                selector.IsOutgrown()};
    }
};

class ISkillSetSelectorView {
public:
    enum class AnimationState { FadeIn = 0, FadeOut = 1, ShiftLeft = 2, ShiftRight = 3, None = 4 };

    virtual ~ISkillSetSelectorView() = default;
    // The old name leaves, and the new one comes after it; without a shift, at once.
    virtual Tessel::Routine PlaySwitchAnimation(AnimationState animationState, SkillSetInfo info) = 0;
    virtual void SetSkillInfo(const SkillSetInfo& info) = 0;
    // Where it stands, or at a place of the world.
    virtual void Show() = 0;
    virtual void Show(const Engine::Vector3& anchorPos) = 0;
    virtual void Hide() = 0;

    Engine::Signal<> OnClickSkillSet, OnClickLeftArrow, OnClickRightArrow;
};

// The name of a hero's skill set between two arrows.
class SkillSetSelectorView final : public Engine::Component, public ISkillSetSelectorView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    Tessel::Routine PlaySwitchAnimation(AnimationState animationState, SkillSetInfo info) override;
    void SetSkillInfo(const SkillSetInfo& info) override;
    void Show() override;
    void Show(const Engine::Vector3& anchorPos) override;
    void Hide() override { Object().SetActive(false); }

    // For its buttons.
    void SelectLeftSkill() { OnClickLeftArrow.Raise(); }
    void SelectRightSkill() { OnClickRightArrow.Raise(); }
    void ClickSkillSet() { OnClickSkillSet.Raise(); }
    // For its clips: the old name is gone, and the new one has come.
    void TextOutOfView() { _isTextOutOfView = true; }
    void SwitchEnded() { _isSwitching = false; }

private:
    void Play(AnimationState state);

    Engine::Ref<Engine::Animator> _animator;  // with these states
    Engine::Ref<Engine::LocalizedText> _skillSetNameLocalize;
    Engine::Ref<Engine::Label> _skillSetName;
    Engine::Color _skillSetNameColor, _notAcquiredColor;
    Engine::Ref<Engine::Image> _frameImage;
    Engine::AssetRef<Engine::Sprite> _acquiredFrame, _notAcquiredFrame;
    Engine::Ref<Engine::LocalizedText> _notAcquiredText;
    Engine::Ref<Engine::Button> _leftArrowButton, _rightArrowButton;
    bool _isTextOutOfView = false, _isSwitching = false;
    int _played = 0;  // animations so far
};

}  // namespace Tavrin::Omber::GUI
