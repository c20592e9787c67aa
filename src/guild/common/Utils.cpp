/*
 * Helpers for the guild screens that colour an amount, ease a number over frames, tie a text field
 * to a string and cut a message to a label, the frame-waiting ones taking their arguments by value
 * or as a Ref because they outlast the call.
 */
#include "guild/common/Utils.h"

#include "async/util/DeltaTimer.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "ui/common/StringExtension.h"

namespace Tavrin::Omber::GUI::Guild::Utils {

using Tessel::Routine;

void MarkResourceTextTo(Engine::Label& text, bool enough) {
    text.Change([&](Engine::TextSettings& settings) {
        settings.color = enough ? RESOURCE_ENOUGH_COLOR : RESOURCE_UNENOUGH_COLOR;
    });
}

Routine PlayEasingFunction(float src, float dest, float duration, Easing::EasingFunction func,
                           std::function<void(float)> onValueChanged) {
    // A duration of zero or less skips the loop, so only dest is reported.
    for (float elapsed = 0; elapsed < duration; elapsed += DeltaTimer::Timer().DeltaTime()) {
        onValueChanged(func(elapsed, src, dest - src, duration));
        co_yield Tessel::NextFrame;
    }
    onValueChanged(dest);
}

void Keep(Engine::InputField& field, std::string& text) {
    field.SetText(text);
    // Both are captured by reference. The handler reads the field, not its argument, and so stores
    // what the field holds at that moment.
    field.Changed.Connect([&field, &text](const std::string&) { text = field.Text(); });
}

Routine TruncateAndShowMessage(std::string message, Engine::Ref<Engine::Label> text, int maxCharCount,
                               int maxLineCount) {
    if (!text) co_return;
    std::string shown = StringExtension::Truncate(message, maxCharCount);
    text->SetText(shown);
    co_yield Tessel::NextFrame;  // for the layout
    if (!text) co_return;
    const auto lines = text->Lines();
    if (lines.size() <= static_cast<std::size_t>(maxLineCount)) co_return;
    // Cuts where the first surplus line begins: with two lines allowed and lines beginning at 0,
    // 10 and 20, 20 characters stay.
    shown.resize(lines[static_cast<std::size_t>(maxLineCount)].begin);
    while (shown.ends_with('\n')) shown.pop_back();
    text->SetText(shown);
}

}  // namespace Tavrin::Omber::GUI::Guild::Utils
