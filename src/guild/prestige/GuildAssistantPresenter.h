#pragma once

#include <functional>
#include <memory>

#include "async/intents/Intent.h"
#include "guild/GuildPresenters.h"
#include "guild/common/GuildPageHost.h"
#include "guild/model/GuildModelParams.h"
#include "metagame/heroes/SkillSetSelectorView.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

class IDonationStrategy;
class IGuildAssistantView;

// The page of what one gives to the guild and whom one lends to it. Each choice of a hero is sent at once.
class GuildAssistantPresenter final : public GuildPageHost<IGuildAssistantPresenter> {
public:
    using OpenView = std::function<std::shared_ptr<IGuildAssistantView>()>;

    // All outlive it.
    GuildAssistantPresenter(OpenView openView, const PageServices& services, const GuildModelParams& guild);
    ~GuildAssistantPresenter() override;

private:
    struct Visit;
    using VisitPtr = std::shared_ptr<Visit>;

    Tessel::MonadPtr<bool> Check() override;
    Gyre::Routine RunPage(bool enrolled, Tessel::IReturn<Gyre::Block>& ret) override;
    void InterruptPage() override;

    Gyre::Intent LoadDataState(VisitPtr visit);
    Gyre::Intent UserInteractionState(VisitPtr visit);
    Gyre::Intent DonationState(VisitPtr visit, std::shared_ptr<const IDonationStrategy> strategy);
    Gyre::Intent LeaveGuildState(VisitPtr visit);

    void ShowHeroes(Visit& visit, const GuildPlayerData& player);
    void ShowAssistant(Visit& visit);
    // Who was lent so far comes home.
    void SelectHero(Visit& visit, int index);
    // Whom he lends by now, unless the guild knows it.
    Tessel::Routine UploadPlayerAssistant(VisitPtr visit);

    const OpenView _openView;
    const PageServices& _services;
    const GuildModelParams& _guild;
    SkillSetSelectorLogic _skillSetSelector;
    VisitPtr _visit;  // none between two
};

}  // namespace Tavrin::Omber::GUI::Guild
