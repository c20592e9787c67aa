#pragma once

#include "guild/members/GuildJoinedTeamPresenter.h"
#include "guild/members/GuildMemberApproveListPanel.h"
#include "guild/members/GuildMemberListPanel.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::Omber::GUI::Guild {

class GuildJoinedTeamPanel final : public UIPanel, public IGuildJoinedTeamView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    IGuildMemberListView& MemberList() override { return *_memberList; }
    IGuildMemberApproveListView& ApplicantList() override { return *_applicantList; }

    // What is typed about oneself stays there for the next time.
    void Keep(std::string& summary) { _memberList->Summary().Keep(summary); }

private:
    Engine::Ref<GuildMemberListPanel> _memberList;
    Engine::Ref<GuildMemberApproveListPanel> _applicantList;
};

}  // namespace Tavrin::Omber::GUI::Guild
