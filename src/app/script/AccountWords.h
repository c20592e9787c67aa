#pragma once

#include <memory>
#include <string>

#include "engine/core/Desktop.h"

namespace Tavrin::Omber {

class Script;
class IServers;

// Remembers a page instead of showing it: nobody is there to read it. Or there is none.
class ClosedBrowser final : public Engine::Browser {
public:
    using Browser::Browser;
    std::string page;
    bool isMissing = false;

protected:
    bool Open(const std::string& url) override {
        if (!isMissing) page = url;
        return !isMissing;
    }
};

// The device knows a prepared player of the stand-in servers from now on, as a guest.
void LogInAs(Engine::App& app, const std::string& player);

// Who plays, on which device, and what he does with the account service's pages and letters.
void AddAccountWords(Script& script, const std::unique_ptr<IServers>& servers);

}  // namespace Tavrin::Omber
