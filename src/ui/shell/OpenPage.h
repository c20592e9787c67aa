#pragma once

#include "engine/core/Error.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/OwnedObject.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Template;
}

namespace Tavrin::Omber::GUI {

// A page that is there only while somebody uses it, so that scenes stay as light as they are however many pages can be
// reached from them. A local of the routine that shows it:
//     const OpenPage page(_services, _mailbox);
//     MailboxPresenter presenter(page.View<MailboxPanel>(), _services);
//     co_yield presenter.Run();
class OpenPage {
public:
    // It comes switched off, and its parts are initialized.
    OpenPage(const PageServices& services, const Engine::AssetRef<Engine::Template>& source);

    // What stands on its topmost object. Throws when that isn't there.
    template <class T>
    T& View() const {
        if (T* const view = _page->Get<T>()) return *view;
        throw Engine::Exception("the page \"" + _page->Name() + "\" has no " + std::string(Engine::ShortTypeName<T>()));
    }

private:
    Engine::OwnedObject _page;
};

}  // namespace Tavrin::Omber::GUI
