#pragma once

#include <string>

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"

namespace Tavrin::TavrinPass {

// The account's pages are there while somebody uses them, in the game and before it. A local of the routine that shows
// them.
template <class View>
class KitPage {
public:
    KitPage(Engine::App& app, const std::string& name)
        : _page(Engine::Instantiate(app.Part<Engine::Assets>().Load<Engine::Template>("pages/account/" + name))) {
        if (!_page || !_page->Get<View>()) throw Engine::Exception("the account has no page \"" + name + "\"");
    }

    View& operator*() const { return *_page->Get<View>(); }

private:
    Engine::OwnedObject _page;
};

}  // namespace Tavrin::TavrinPass
