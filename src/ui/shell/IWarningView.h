#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "async/executors/Routine.h"
#include "engine/core/Error.h"

namespace Engine {
class FormatValue;
}

namespace Tavrin::Omber::GUI {

// Tells the player what went wrong.
class IWarningView {
public:
    virtual ~IWarningView() = default;
    // Ends when the player has dismissed it.
    virtual Tessel::Routine ShowPlainText(std::string text) = 0;

    // The failures that he was told of here. The start-up reads them: of one that ended a session he knows already.
    std::vector<Engine::ErrorPtr> told;
};

// Warnings by their codes, in the player's language.
namespace WarningViewExtension {

// A term; one without a translation is shown as it is.
Tessel::Routine Show(IWarningView& view, std::string_view code);
// With values for the numbered places of its text.
Tessel::Routine Show(IWarningView& view, std::string_view code, std::span<const Engine::FormatValue> args);
// What a failure has to say to the player.
Tessel::Routine Show(IWarningView& view, const Engine::ErrorPtr& e);

}  // namespace WarningViewExtension
}  // namespace Tavrin::Omber::GUI
