#include "account/kit/SimpleView.h"

#include "async/executors/Executor.h"
#include "engine/ui/Input.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::TavrinPass {

using Tessel::NextFrame;
using Tessel::Routine;

void SimpleView::OnUpdate() {
    if (Part<Engine::Input>().WentDown(Engine::InputKey::Back)) onOK.Raise();
}

Routine SimpleView::Enter() { return Omber::GUI::UIPanelExtensions::PlayEnter(this); }
Routine SimpleView::Leave() { return Omber::GUI::UIPanelExtensions::PlayLeave(this); }

SimplePresenter::SimplePresenter(ISimpleView& view) : _view(view) {
    _view.onOK.Connect(_connections, [this] { _leave = true; });
}

Routine SimplePresenter::Run() {
    _leave = false;
    co_yield _view.Enter();
    while (!_leave) co_yield NextFrame;
    co_yield _view.Leave();
}

Routine WithLoading(ISimpleView& view, Routine work) {
    Tessel::Executor both;
    both.Add(view.Enter());
    both.Add(std::move(work));
    co_yield both.Join();
    co_yield view.Leave();
}

}  // namespace Tavrin::TavrinPass
