#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "quest/talk/IDialogProcessController.h"
#include "sequencer/stage/ILevelStage.h"

struct DialogMessage;
namespace Engine {
class Image;
class Label;
}  // namespace Engine

// The box in which people speak: who it is, how he looks, and what he says, character by character and page by page.
class DialogMaid final : public Engine::Component, public IDialogBox, public IDialogProcessController {
public:
    // Shows the box, and begins with the line.
    void SetDialogMessage(const DialogMessage& line);
    // A tap: all of the page, or the next one.
    void ManualProceed() override;
    // The page is shown as a whole, and waits.
    bool IsDisplayEnded() const { return !_finished && _displayProgress == _page.size(); }

    void Init() override;
    void Hide() override { _isShown = false; }
    void ShowDialog(std::string_view dialogKey) override;
    void UpdateProgress(float seconds) override;
    void SkipProgress(bool waitForInput) override;
    bool IsFinished() const override { return _finished; }

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnDisable() override { _isShown = false; }
    void OnLateUpdate() override;

private:
    static constexpr float DISPLAY_TIME_PER_CHAR = 0.045f;
    static constexpr std::size_t MAX_CJK_LINES = 2, MAX_ENG_LINES = 3;

    void SetNextParagraph();
    std::string TakePage();
    void SetProgress(std::size_t progress);
    void SetName(const std::string& name);
    void SetIcon(const DialogMessage& line);

    Engine::Ref<Engine::SceneObject> _box, _nextCursor, _namePlate, _iconContainer;
    Engine::Ref<Engine::Label> _nameField, _textField;
    Engine::Ref<Engine::Image> _icon;

    bool _isShown = false;  // of one line and the next in the same frame, nobody sees the gap
    bool _finished = true;
    std::string _page, _remainingText;
    std::size_t _displayProgress = 0;  // bytes of the page
    float _timer = 0;
};
