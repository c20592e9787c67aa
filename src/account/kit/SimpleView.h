#pragma once

#include "account/kit/KitPresenter.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::TavrinPass {

class ISimpleView : public IKitPage {
public:
    Engine::Signal<> onOK;
};

// A page that only comes and goes, such as the one that is seen while a server is asked.
class SimpleView final : public UIPanel, public ISimpleView {
public:
    static void Methods(Engine::MethodList& m) { m("OnOK", &SimpleView::OnOK); }
    void OnUpdate() override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void OnOK() { onOK.Raise(); }
};

// Shows such a page until the player leaves it.
class SimplePresenter {
public:
    explicit SimplePresenter(ISimpleView& view);
    Tessel::Routine Run();

private:
    ISimpleView& _view;
    bool _leave = false;
    Engine::Connections _connections;
};

// Does something while the page is seen, which goes when both are done.
Tessel::Routine WithLoading(ISimpleView& view, Tessel::Routine work);

}  // namespace Tavrin::TavrinPass
