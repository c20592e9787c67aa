#include "app/metagame/Lessons.h"

#include "app/session/Session.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"
#include "tutorial/MetagameTutorialManager.h"

namespace Tavrin::Omber {

using Tutorial::Metagame::MetagameTutorialUiView;

Lessons::Lessons(const Session& session, Engine::SceneObject& canvas, const std::string& cover)
    : _manager(session.Login.TutorialResult.MetagameTutorials),
      _page(Engine::Instantiate(session.Device.App.Part<Engine::Assets>().Load<Engine::Template>(cover),
                                {.parent = &canvas})),
      _cover(*_page->Get<MetagameTutorialUiView>()) {
    _cover.Initialize(visitor.TransformLocators(), nullptr);
    _cover.SetActive(false);
    if (_manager) _manager->BindMetagameTutorialExecutor(_executor);
}

Lessons::~Lessons() {
    if (_manager) _manager->UnbindMetagameTutorialExecutor();
}

bool Lessons::IsRunning() const { return _manager && _manager->IsRunning(); }

}  // namespace Tavrin::Omber
