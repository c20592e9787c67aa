#include "app/metagame/GuildPages.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

namespace {

class Profile final : public IGuildPersonalInfoPanelPresenter {
public:
    Tessel::MonadPtr<bool> Run(std::string, bool) override { return Tessel::Monad::Of(false); }
};

class JoinedTeam final : public IGuildJoinedTeamPresenter {
public:
    Gyre::Routine Run(Tessel::IReturn<Gyre::Block>& ret) override {
        _queue.Open();
        co_yield _queue.Serve();
        ret.Accept({});
    }
    void Interrupt() override { _queue.Interrupt(); }

private:
    GUI::PageQueue _queue;
};

}  // namespace

std::unique_ptr<IGuildPersonalInfoPanelPresenter> MakeGuildProfile(const GuildMenu&) {
    return std::make_unique<Profile>();
}

std::unique_ptr<IGuildJoinedTeamPresenter> MakeGuildTeam(const GuildMenu&, IGuildPersonalInfoPanelPresenter&) {
    return std::make_unique<JoinedTeam>();
}

}  // namespace Tavrin::Omber
