#pragma once

#include <string>

#include "ui/shell/ScreenPanel.h"

namespace Tavrin::Omber::GUI {

class EditTeamPanel;
class ISkillSetSelectorView;
class SkillSetSelectorView;

// The page from which the arrangement has opened.
class IFightArrangementViewCallback {
public:
    virtual ~IFightArrangementViewCallback() = default;
    virtual void CoverByFightArrangement() = 0;
    virtual void RevealByFightArrangement() = 0;
};

class IFightArrangementView {
public:
    virtual ~IFightArrangementView() = default;
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;

    Engine::Signal<> OnBack;
};

// The page before a quest, on which the team gets ready.
class FightArrangementPagePanel final : public ScreenPanel, public IFightArrangementView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &FightArrangementPagePanel::OnBackButton); }

    // Needn't be drawn while it is covered.
    void SetPageBelow(IFightArrangementViewCallback& page) { _pageBelow = &page; }

    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;

    void OnBackButton();

    EditTeamPanel& EditTeam() const;
    ISkillSetSelectorView& SkillSets() const;

private:
    Engine::Ref<EditTeamPanel> _editTeam;
    Engine::Ref<SkillSetSelectorView> _skillSets;
    Engine::Ref<IFightArrangementViewCallback> _pageBelow;
};

}  // namespace Tavrin::Omber::GUI
