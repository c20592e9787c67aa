#include "ui/shell/YesNoPanel.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void YesNoPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v(Engine::Key("yesButton").Optional(), yesButton);
    v(Engine::Key("noButton").Optional(), noButton);
    v("messageLabel", messageLabel);
}

Engine::Button* YesNoPanel::Find(std::string_view name) const {
    const auto buttons = Object().GetAllInChildren<Engine::Button>(true);
    const auto found =
        std::ranges::find(buttons, name, [](const auto* button) { return std::string_view(button->Name()); });
    return found == buttons.end() ? nullptr : *found;
}

void YesNoPanel::ShowWindow(std::string message, std::function<void(bool)> func, bool singleButton) {
    if (!yesButton || !noButton) {
        yesButton = Find("YesButton");
        noButton = Find("NoButton");
    }
    AnswerYesNoEvent.push_back(std::move(func));
    messageLabel->SetText(std::move(message));
    if (noButton) noButton->Object().SetActive(!singleButton);
    Object().SetActive(true);
}

void YesNoPanel::OnButtonDown(bool isYes) {
    for (const auto& answer : std::exchange(AnswerYesNoEvent, {})) {
        if (answer) answer(isYes);
    }
    Object().SetActive(false);
}
