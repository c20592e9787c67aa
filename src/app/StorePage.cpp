/*
 * Opens the page for a newer program in the browser, at the address the error holds for this
 * platform or else at the default one.
 */
#include "app/StorePage.h"

#include "engine/core/App.h"
#include "engine/core/Desktop.h"
#include "net/http/Brenvale.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber {

void OpenStorePage(Engine::App& app, const Engine::Error& upgrade) {
    std::string address(Brenvale::MARKET_DEFAULT_URL);
    // The address lies two casts deep: a RequestException that wraps a ClientUpgradeError. If
    // either cast fails, or the platform isn't listed, the default stays.
    const auto* const failure = dynamic_cast<const Net::RequestException*>(&upgrade);
    if (const auto* const told = failure ? dynamic_cast<const Net::ClientUpgradeError*>(&failure->Raw()) : nullptr) {
        if (const auto store = told->Url.find(Brenvale::PLATFORM); store != told->Url.end()) address = store->second;
    }
    app.Part<Engine::Browser>().OpenUrl(address);
}

}  // namespace Tavrin::Omber
