#include "guild/tab/GuildManagementPagePanel.h"

#include "async/executors/Executor.h"
#include "engine/core/Log.h"
#include "ui/shell/LoadingOverlayView.h"
#include "ui/shell/RootBackgroundPanel.h"
#include "ui/shell/TabControl.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::Routine;

void GuildManagementPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_unenrolledTab", _unenrolledTab);
    v("_enrolledTab", _enrolledTab);
    v("_tabTipIcon", _tabTipIcon);
    v("_backgroundPanel", _backgroundPanel);
    v("_loadingIcon", _loadingIcon);
    v("_loadingIconCorner", _loadingIconCorner);
}

void GuildManagementPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    for (const auto& tabs : {_unenrolledTab, _enrolledTab}) {
        tabs->Initialize();
        tabs->OnSelected.Connect(Owned(), [this](int idx) { OnSelect.Raise(idx); });
    }
}

Routine GuildManagementPagePanel::PreEnter() {
    ShowTabs(nullptr);
    _backgroundPanel->ShowAll();
    return UIPanelExtensions::PlayEnter(this);
}

Routine GuildManagementPagePanel::Enter(bool enrolled) {
    ShowTabs((enrolled ? _enrolledTab : _unenrolledTab).Get());
    constexpr float kStripComes = 0.25f;
    Tessel::Executor both;
    both.Add(UIPanelExtensions::SleepDeltaTimer(kStripComes));
    both.Add(_backgroundPanel->EnterOrSwitch());
    co_yield both.Join();
}

Routine GuildManagementPagePanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

ILoadingOverlayView& GuildManagementPagePanel::LoadingIcon() { return *_loadingIcon; }
ILoadingOverlayView& GuildManagementPagePanel::LoadingIconCorner() { return *_loadingIconCorner; }

void GuildManagementPagePanel::SetTabTipIconStatus(int index, bool active) {
    const auto place = static_cast<std::size_t>(index);
    if (place >= _tabTipIcon.size()) return Engine::Log::Error("Index out of range at tabTipIcon");
    _tabTipIcon[place]->SetActive(active);
}

void GuildManagementPagePanel::Select(int idx) {
    (_enrolledTab->Object().IsActive() ? _enrolledTab : _unenrolledTab)->Select(idx);
}

void GuildManagementPagePanel::ShowTabs(const TabControl* tabs) {
    for (const auto& each : {_unenrolledTab, _enrolledTab}) each->Object().SetActive(each == tabs);
}

}  // namespace Tavrin::Omber::GUI::Guild
