#pragma once

#include <functional>
#include <string>

#include "async/monads/Monad.h"
#include "engine/math/Color.h"
#include "guild/common/Easing.h"
#include "ui/shell/ILoadingOverlayView.h"

namespace Engine {
class InputField;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild::Utils {

inline constexpr Engine::Color RESOURCE_ENOUGH_COLOR{0.29f, 0.14f, 0.07f, 1};
inline constexpr Engine::Color RESOURCE_UNENOUGH_COLOR{0.70f, 0.15f, 0.12f, 1};

// Marks an amount as one that there is, or one that there isn't.
void MarkResourceTextTo(Engine::Label& text, bool enough);

// Tells of each value on the way, frame by frame, and last of the destination.
Tessel::Routine PlayEasingFunction(float src, float dest, float duration, Easing::EasingFunction func,
                                   std::function<void(float)> onValueChanged);

// The same job, under a sign that somebody waits for it. There may be no sign.
//     const GuildData guild = co_yield Utils::Waiting(_loadingIcon, model->GetInvolvingGuild());
template <class T>
Tessel::MonadPtr<T> Waiting(Engine::Ref<ILoadingOverlayView> sign, Tessel::MonadPtr<T> job) {
    return Tessel::Monad::Do<T>([sign, job](Tessel::IReturn<T>& result) -> Tessel::Routine {
        const OverlayGuard waiting(sign);
        result.Accept(co_yield job);
    });
}

// The field begins with this text, and whatever is typed is written there. The text outlives the field.
void Keep(Engine::InputField& field, std::string& text);

// As much of a message as fits into so much width and so many lines. The label may go meanwhile.
Tessel::Routine TruncateAndShowMessage(std::string message, Engine::Ref<Engine::Label> text, int maxCharCount,
                                       int maxLineCount);

}  // namespace Tavrin::Omber::GUI::Guild::Utils
