#pragma once

#include "guild/tab/GuildPresenter.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

class IRootBackgroundPanel;
class TabControl;

namespace Tavrin::Omber::GUI {
class LoadingOverlayView;
}

namespace Tavrin::Omber::GUI::Guild {

class GuildManagementPagePanel final : public UIPanel, public PagePart, public IGuildManagementView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine PreEnter() override;
    Tessel::Routine Enter(bool enrolled) override;
    Tessel::Routine Leave() override;
    ILoadingOverlayView& LoadingIcon() override;
    ILoadingOverlayView& LoadingIconCorner();
    const Engine::Ref<IRootBackgroundPanel>& BackgroundPanel() const { return _backgroundPanel; }
    void SetTabTipIconStatus(int index, bool active) override;
    void Select(int idx) override;

private:
    void ShowTabs(const TabControl* tabs);

    Engine::Ref<TabControl> _unenrolledTab, _enrolledTab;
    std::vector<Engine::Ref<Engine::SceneObject>> _tabTipIcon;  // of a member's pages
    Engine::Ref<IRootBackgroundPanel> _backgroundPanel;         // of its own: the hall hides that of the menu
    Engine::Ref<LoadingOverlayView> _loadingIcon, _loadingIconCorner;
};

}  // namespace Tavrin::Omber::GUI::Guild
