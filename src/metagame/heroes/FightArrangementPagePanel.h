#pragma once

#include <string>

#include "ui/shell/ScreenPanel.h"

namespace Tavrin::Omber::GUI {

class EditTeamPanel;
class IEditTeamView;
class ISkillSetSelectorView;
class SkillSetSelectorView;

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

    Tessel::Routine Enter(std::string tag) override {
        return EnterScreen([this] { OnBackButton(); }, std::move(tag));
    }
    Tessel::Routine Leave(std::string tag) override { return LeaveScreen(std::move(tag)); }

    void OnBackButton() { OnBack.Raise(); }

    IEditTeamView& EditTeam() const;
    ISkillSetSelectorView& SkillSets() const;

private:
    Engine::Ref<EditTeamPanel> _editTeam;
    Engine::Ref<SkillSetSelectorView> _skillSets;
};

}  // namespace Tavrin::Omber::GUI
