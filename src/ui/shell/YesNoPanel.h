#pragma once

#include <functional>

#include "ui/shell/UIPanel.h"

namespace Engine {
class Button;
class Label;
}  // namespace Engine

// An older question, which calls back with the answer.
class YesNoPanel : public UIPanel {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnButtonDown", &YesNoPanel::OnButtonDown); }

    void ShowWindow(std::string message, std::function<void(bool)> func, bool singleButton);
    void OnButtonDown(bool isYes);

private:
    // A button below that is called so.
    Engine::Button* Find(std::string_view name) const;

    std::vector<std::function<void(bool)>> AnswerYesNoEvent;
    Engine::Ref<Engine::Button> yesButton, noButton;
    Engine::Ref<Engine::Label> messageLabel;
};
