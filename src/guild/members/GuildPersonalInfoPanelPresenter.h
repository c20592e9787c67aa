#pragma once

#include <functional>
#include <optional>

#include "async/intents/Intent.h"
#include "guild/GuildPresenters.h"
#include "guild/common/Utils.h"
#include "guild/members/GuildPersonView.h"
#include "guild/model/GuildModelParams.h"
#include "ui/shell/HeroViewData.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

// What somebody may do with a member.
enum class MemberChange { PromoteToVicePresident, DemoteToOrdinaryMember, PresidentTransfer, KickOutMember };

struct GuildPersonalInfoViewData : GuildPersonViewData {
    std::string GuildName;                          // empty without a guild
    int Coin = 0, Ring = 0, Mission = 0;            // what he has given, and done
    std::vector<std::optional<HeroViewData>> Team;  // none for an empty place
    std::optional<HeroViewData> Assistant;          // whom he lends

    static GuildPersonalInfoViewData FromModelData(const PlayerProfileData& profile, const GameData& tables,
                                                   Engine::Ticks now);
};

class IGuildPersonalInfoPopupView {
public:
    virtual ~IGuildPersonalInfoPopupView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void SetData(const GuildPersonalInfoViewData& data) = 0;
    // Only for these there are buttons.
    virtual void ShowButtons(const std::vector<MemberChange>& changes) = 0;
    // Whether the player means it.
    virtual Tessel::MonadPtr<bool> DisplayInquirePanel(MemberChange change) = 0;
    virtual Tessel::Routine DisplaySucceededPanel(MemberChange change) = 0;

    Engine::Signal<> OnExitButtonClicked, OnSidButtonClicked;
    Engine::Signal<MemberChange> OnChangeButtonClicked;
};

// The profile of a player. Whoever is allowed to raises and lowers members from there, or shows them out.
class GuildPersonalInfoPanelPresenter final : public IGuildPersonalInfoPanelPresenter {
public:
    // All outlive it.
    struct Parts {
        std::function<std::shared_ptr<IGuildPersonalInfoPopupView>()> openView;
        // The id by which others find somebody; none for whoever has no account.
        std::function<Tessel::MonadPtr<std::optional<std::string>>(const std::string& memberId)> querySocialId;
        std::function<Tessel::Routine(std::string sid)> showSid;
        const GuildModelParams& guild;
        const PageServices& services;
    };
    explicit GuildPersonalInfoPanelPresenter(Parts parts) : _parts(std::move(parts)) {}

    // A change closes it.
    Tessel::MonadPtr<bool> Run(std::string memberId, bool isGuildMember) override;

    static std::vector<MemberChange> ChangesFor(GuildPosition own, GuildPosition member);

private:
    struct Context;
    using SharedContext = std::shared_ptr<Context>;

    Tessel::Routine Load(SharedContext context);
    Tessel::MonadPtr<std::vector<GuildMemberData>> Send(const std::string& memberId, MemberChange change) const;
    Gyre::Intent LoadDataState(SharedContext context);
    Gyre::Intent UserInteractionState(SharedContext context);
    Gyre::Intent ChangeMemberState(SharedContext context, MemberChange change);
    Gyre::Intent DisplaySidState(SharedContext context);
    Gyre::Intent LeaveState(SharedContext context, Engine::ErrorPtr error = nullptr);

    IWarningView& Warning() const { return *_parts.services.sending.warning; }
    template <class T>
    Tessel::MonadPtr<T> Waiting(const Tessel::MonadPtr<T>& job) const {
        return Utils::Waiting(_parts.services.sending.overlay, job);
    }

    const Parts _parts;
};

}  // namespace Tavrin::Omber::GUI::Guild
