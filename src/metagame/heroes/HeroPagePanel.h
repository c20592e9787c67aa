#pragma once

#include "ui/shell/ITabPresenter.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

class IRootBackgroundPanel;
class TabControl;

namespace Engine {
class Image;
}

namespace Tavrin::Omber::GUI {

class IHeroPageView {
public:
    virtual ~IHeroPageView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // The red dot: somebody can rise in rank.
    virtual void EnableResonateTip() = 0;
    virtual void DisableResonateTip() = 0;
};

// The frame of the hero page: the tabs for heroes, things and teams.
class HeroPagePanel final : public UIPanel, public IHeroPageView, public ITabSelector, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void EnableResonateTip() override;
    void DisableResonateTip() override;
    void Select(int idx) override;

private:
    Engine::Ref<TabControl> _subTab;
    Engine::Ref<Engine::Image> _tipIcon;
    Engine::Ref<IRootBackgroundPanel> _backgroundPanel;  // may be none
    int _pageIndex = -1;                                 // none yet
};

}  // namespace Tavrin::Omber::GUI
