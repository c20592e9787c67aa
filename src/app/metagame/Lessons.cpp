#include "app/metagame/Lessons.h"

#include "app/session/Session.h"
#include "engine/assets/Assets.h"
#include "engine/render/Screen.h"
#include "engine/scene/Templates.h"
#include "tutorial/MetagameTutorialManager.h"

namespace Tavrin::Omber {

using Tutorial::Metagame::MetagameTutorialUiView;

Lessons::Lessons(const Session& session, Engine::SceneObject& canvas)
    : _manager(session.Login.TutorialResult.MetagameTutorials),
      _page(Engine::Instantiate(session.Device.App.Part<Engine::Assets>().Load<Engine::Template>("pages/lessons/menu"),
                                {.parent = &canvas})),
      _cover(*_page->Get<MetagameTutorialUiView>()) {
    _cover.Initialize(visitor.TransformLocators(), nullptr);
    _cover.SetActive(false);
    if (!_manager) return;
    _manager->BindMetagameTutorialExecutor(_executor, session.Device.App.Part<Engine::Screen>());
}

Lessons::~Lessons() {
    if (_manager) _manager->UnbindMetagameTutorialExecutor();
}

bool Lessons::IsRunning() const { return _manager && _manager->IsRunning(); }

}  // namespace Tavrin::Omber
