#pragma once

#include <memory>
#include <string>

#include "engine/core/App.h"

namespace Engine {

// A keyboard on the device's screen, with the text that is being typed there.
struct TouchKeyboard {
    std::string text;
    bool isMultiline = false;
    bool isDone = false;
    bool wasCancelled = false;
};

// Opens keyboards on the screen, where the device has them. A desktop has none.
class TouchKeyboards : public AppPart {
public:
    explicit TouchKeyboards(App&) {}
    virtual bool AreSupported() const { return false; }
    virtual std::shared_ptr<TouchKeyboard> Open(const std::string& text, bool isMultiline) {
        return std::make_shared<TouchKeyboard>(text, isMultiline);
    }
};

}  // namespace Engine
