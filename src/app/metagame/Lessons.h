#pragma once

#include <memory>

#include "engine/scene/OwnedObject.h"
#include "tutorial/MetagameTutorialExecutor.h"
#include "tutorial/MetagameTutorialVisitor.h"

namespace Tavrin::Omber::Tutorial::Metagame {
class MetagameTutorialManager;
}

namespace Tavrin::Omber {

struct Session;

// The lessons of a login while its menus are open. It outlives the pages.
class Lessons {
public:
    // Their cover lies on this canvas.
    Lessons(const Session& session, Engine::SceneObject& canvas);
    Lessons(const Lessons&) = delete;
    Lessons& operator=(const Lessons&) = delete;
    ~Lessons();

    // One has begun, and isn't over yet.
    bool IsRunning() const;

private:
    const std::shared_ptr<Tutorial::Metagame::MetagameTutorialManager> _manager;  // may be none
    const Engine::OwnedObject _page;  // goes with those whom it asks and tells
    Tutorial::Metagame::MetagameTutorialUiView& _cover;
    Tutorial::Metagame::MetagameTutorialExecutor _executor{_cover};

public:
    GUI::MetagameTutorialVisitor visitor{_executor};
};

}  // namespace Tavrin::Omber
