#include "metagame/heroes/HeroPagePanel.h"

#include "engine/ui/Image.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/RootBackgroundPanel.h"
#include "ui/shell/TabControl.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void HeroPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_subTab", _subTab);
    v("_tipIcon", _tipIcon);
    v(Engine::Key("_backgroundPanel").Optional(), _backgroundPanel);
}

void HeroPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _subTab->Initialize();
    _subTab->OnSelected.Connect(Owned(), [this](int idx) { OnSelect.Raise(idx); });
}

Routine HeroPagePanel::Enter() {
    if (_backgroundPanel) {
        _backgroundPanel->ShowAll();
        co_yield Tessel::Coroutine::Spawn(_backgroundPanel->EnterOrSwitch());
    }
    co_yield UIPanelExtensions::PlayEnter(this);
}

Routine HeroPagePanel::Leave() {
    co_yield UIPanelExtensions::PlayLeave(this);
    if (_backgroundPanel) _backgroundPanel->HideAll();
}

void HeroPagePanel::EnableResonateTip() { _tipIcon->SetEnabled(true); }
void HeroPagePanel::DisableResonateTip() { _tipIcon->SetEnabled(false); }

void HeroPagePanel::Select(int idx) {
    if (idx == _pageIndex) return;
    if (_pageIndex >= 0) Services().audio.PlayGameAudio("char_list_page");
    _pageIndex = idx;
    _subTab->Select(idx);
}

}  // namespace Tavrin::Omber::GUI
