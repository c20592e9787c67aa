#pragma once

#include <optional>

#include "guild/GuildPresenters.h"
#include "guild/model/IGuildModel.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/TabSwitcher.h"

namespace Tavrin::Omber {
class IGuildStorage;
}
namespace Tavrin::Omber::GUI {
class IFunctionalView;
class IWarningView;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber::GUI::Guild {

// What all pages of the guild share: the place, and the strip that leads from one to the other.
class IGuildManagementView : public ITabSelector {
public:
    // The place comes before it is known which pages there are.
    virtual Tessel::Routine PreEnter() = 0;
    virtual Tessel::Routine Enter(bool enrolled) = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual ILoadingOverlayView& LoadingIcon() = 0;
    // The red dot at one of the pages of a member.
    virtual void SetTabTipIconStatus(int index, bool active) = 0;
};

// The guild's tab. Whoever has no guild finds Home and Prestige there, a member Home, Team, Prestige and Market. When
// that changes while somebody is here, it begins anew.
class GuildPresenter final : public ITabPresenter {
public:
    // All outlive it.
    struct Parts {
        IGuildManagementView& view;
        const std::shared_ptr<IGuildModel>& model;
        IFunctionalView& functionalView;
        IGuildStorage& storage;
        IWarningView& warningView;
        ITabPresenter &home, &team;
        IGuildAssistantPresenter& assistant;
        IGuildStorePresenter& store;
        Engine::Signal<const GuildStatusData&>& guildEnteredChanged;
        Engine::Signal<const GuildData&>& guildDataChanged;
    };
    explicit GuildPresenter(const Parts& parts) : _parts(parts) {}

    Gyre::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override;
    void Interrupt(std::string tag) override;

private:
    void Listen(Engine::Connections& events);
    Tessel::Routine ShowPages(Tessel::IReturn<Tessel::None>& ret);
    Tessel::Routine ShowPagesOnce();
    void ShowTips();

    const Parts _parts;
    std::optional<TabSwitcher> _tabSwitcher;  // none before the first answer
    bool _isInterrupted = false;
    bool _guildAlreadyChanged = false;
    GuildStatusData _news;  // what waits in the guild
};

}  // namespace Tavrin::Omber::GUI::Guild
