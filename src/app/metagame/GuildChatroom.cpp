#include "app/metagame/GuildPages.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

namespace {

class Chatroom final : public IGuildChatroomPresenter {
public:
    Gyre::Routine Run(std::string, Tessel::IReturn<Gyre::Block>& ret) override {
        _queue.Open();
        co_yield _queue.Serve();
        ret.Accept({});
    }
    void Interrupt() override { _queue.Interrupt(); }

private:
    GUI::PageQueue _queue;
};

}  // namespace

std::unique_ptr<IGuildChatroomPresenter> MakeGuildChatroom(const GuildMenu&) { return std::make_unique<Chatroom>(); }

}  // namespace Tavrin::Omber
