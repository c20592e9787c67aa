#pragma once

#include <map>
#include <string>
#include <vector>

#include "async/intents/Intent.h"

namespace Tavrin::Omber {

// Remembers from which page another one was opened, and leads back there.
class IntentBacktracer {
public:
    // The way back to a page. Throws for a page without a name, and for one that has its way already.
    void Add(std::string key, Gyre::Intent intent);
    // Opens something from this page.
    Gyre::Intent Make(std::string key, Gyre::Intent intent);
    // From what was opened last to where that was done. Throws when nothing is open.
    Gyre::Routine Back(Tessel::IReturn<Gyre::Intent>& ret);

private:
    std::map<std::string, Gyre::Intent> _backMap;
    std::vector<std::string> _keys;  // the last one is on top
};

}  // namespace Tavrin::Omber
