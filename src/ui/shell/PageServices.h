#pragma once

#include "ui/shell/SendWithRetry.h"

namespace Engine {
class SceneObject;
}
namespace Tavrin::Dunmore {
class IAssetSession;
}
namespace Tavrin::Omber {
class GameData;
class LocalStorage;
}  // namespace Tavrin::Omber
namespace Tavrin::Omber::Backend {
class IBackendUser;
}
namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

namespace Tavrin::Omber::GUI {

class CommonDialogs;

// What the pages of a scene stand on. Whoever makes the scene fills it; it outlives them, and so does all that it
// names.
struct PageServices {
    Backend::IBackendUser& user;
    const GameData& data;
    LocalStorage& storage;
    Dunmore::IAssetSession& assets;
    Common::Audio::IAudioManagerPresenter& audio;
    Common::IBackButtonRegister& backButton;
    Engine::Ref<CommonDialogs> dialogs;  // absent in scenes without
    SendPolicy sending;

    // Asks a server while the player waits, and tells him of failures; see SendWithRetry:
    //     const auto read = co_yield _services.Send([this, id] { return _services.user.ReadMail({id}); });
    template <class Make>
    auto Send(Make makeRequest) const {
        return SendWithRetry(std::move(makeRequest), sending);
    }
    // The same for what mustn't be sent again by itself.
    template <class Make>
    auto SendOnce(Make makeRequest) const {
        return SendWithRetry(std::move(makeRequest), {sending.overlay, sending.warning, false});
    }
};

// A component that needs the services: a second base beside Component. InitializeParts gives them to all of a page, so
// nobody has to think of each.
class PagePart {
public:
    virtual ~PagePart() = default;
    // Once, before the page is first shown. One that prepares more begins with this.
    virtual void Initialize(const PageServices& services) { _services = &services; }

protected:
    // Throws before there are any.
    const PageServices& Services() const;

private:
    const PageServices* _services = nullptr;
};

// Of an object and all below it, whether they are active or not.
void InitializeParts(Engine::SceneObject& page, const PageServices& services);

}  // namespace Tavrin::Omber::GUI
