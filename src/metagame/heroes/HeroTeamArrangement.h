#pragma once

#include <string>

#include "ui/shell/ITabPresenter.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::Omber::GUI {

class EditTeamPanel;
class EditTeamPresenter;
class IEditTeamView;
class ISkillSetSelectorView;
class SkillSetSelectorView;

class IHeroTeamArrangementView {
public:
    virtual ~IHeroTeamArrangementView() = default;
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;
};

// The hero page's tab for teams, around the editor of teams.
class HeroTeamArrangementPanel final : public UIPanel, public IHeroTeamArrangementView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;

    IEditTeamView& EditTeam() const;
    ISkillSetSelectorView& SkillSets() const;

private:
    Engine::Ref<EditTeamPanel> _editTeam;
    Engine::Ref<SkillSetSelectorView> _skillSets;
};

// The player puts his teams together, without a quest ahead.
class HeroTeamArrangementPresenter final : public ITabPresenter {
public:
    // Both outlive it.
    HeroTeamArrangementPresenter(IHeroTeamArrangementView& view, EditTeamPresenter& editTeam)
        : _view(view), _editTeamPresenter(editTeam) {}

    Tessel::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override;
    void Interrupt(std::string tag) override;

private:
    Tessel::Routine Leave();

    IHeroTeamArrangementView& _view;
    EditTeamPresenter& _editTeamPresenter;
    std::string _leaveTag;
};

}  // namespace Tavrin::Omber::GUI
