#pragma once

#include "data/design/GameData.h"
#include "guild/common/GuildAnimateChangePageView.h"
#include "guild/common/MemberDisplay.h"
#include "ui/common/ImageSlot.h"

namespace Tavrin::Omber::GUI::Guild {

// What is shown of everybody: in lists, and at the head of a profile.
struct GuildPersonViewData {
    std::string MemberId, PortraitId, Name;
    int Level = 0, PrestigeLevel = 1;
    GuildMemberOnlineStatus Status;  // when this was made

    GuildPersonViewData() = default;
    GuildPersonViewData(std::string memberId, const PersonData& person, const GameData& tables, Engine::Ticks now);

    const std::string& Id() const { return MemberId; }
    friend bool operator==(const GuildPersonViewData& a, const GuildPersonViewData& b) {
        return a.MemberId == b.MemberId;
    }
};

// Base of a row for somebody.
class GuildPersonElementView : public GuildListElementView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("ShowPersonalInfo", &GuildPersonElementView::ShowPersonalInfo); }

    // For its button.
    void ShowPersonalInfo() { OnPersonalInfoButtonClicked.Raise(); }

    Engine::Signal<> OnPersonalInfoButtonClicked;

protected:
    void SetPerson(Dunmore::IAssetSession& assetSession, const GuildPersonViewData& data);

private:
    ImageSlot _icon;
    Engine::Ref<Engine::Label> _name, _level;
    Engine::Ref<Engine::LocalizedParams> _prestigeLevelLocalize;
    Engine::Ref<GuildLoginStatusSwitcherView> _loginStatusSwitcher;
};

}  // namespace Tavrin::Omber::GUI::Guild
