#include "metagame/heroes/HeroPagePresenter.h"

#include "async/executors/Executor.h"
#include "metagame/heroes/HeroPagePanel.h"
#include "ui/shell/TipPresenter.h"

namespace Tavrin::Omber::GUI {

using Gyre::IntentTool::Combine;

Tessel::Routine HeroPagePresenter::Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) {
    const auto tabs = _tabSwitcher.Run(tag);
    _tips.CheckCharacterTipStatus() ? _view.EnableResonateTip() : _view.DisableResonateTip();
    Tessel::Executor beside;
    beside.Add(_view.Enter());
    beside.Add(tabs->Do());
    co_yield beside.Join();
    if (tabs->Error()) {
        ret.Fail(tabs->Error());
        co_return;
    }
    ret.Accept([this, lastTab = tabs->Result()]() -> Tessel::Routine {
        co_yield Gyre::IntentTool::RunAll(Combine(lastTab, [this] { return _view.Leave(); }));
    });
}

}  // namespace Tavrin::Omber::GUI
