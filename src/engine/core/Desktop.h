#pragma once

#include <string>
#include <string_view>

#include "engine/core/App.h"

namespace Engine {

// The text that people copy and paste.
class Clipboard : public AppPart {
public:
    explicit Clipboard(App&) {}
    virtual void SetText(const std::string& text);
    virtual std::string Text() const;
};

// Opens pages outside the program.
class Browser : public AppPart {
public:
    explicit Browser(App&) {}
    // Pages of the web and of the store ("market"). Any other address is logged and not opened.
    void OpenUrl(const std::string& url);

protected:
    virtual void Open(const std::string& url);
};

}  // namespace Engine
