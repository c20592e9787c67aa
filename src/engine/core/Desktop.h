#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/App.h"
#include "engine/core/Signal.h"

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
    // Pages of the web and of the store ("market"), and such of our own site: "/terms". Any other address is logged and
    // not opened.
    void OpenUrl(const std::string& url);
    // Here is nothing that shows pages: the address of one, for whoever can open it elsewhere.
    Signal<const std::string&> NotOpened;
    // Each page of it is told in its query what `tells` answers at that time, such as "language=ja_JP".
    void SetSite(std::string address, std::function<std::string()> tells = {}) {
        _site = std::move(address);
        _tells = std::move(tells);
    }

protected:
    // Whether there is something that shows it.
    virtual bool Open(const std::string& url);

private:
    std::string _site;
    std::function<std::string()> _tells;
};

}  // namespace Engine
