#include "app/session/DoorPages.h"

#include "app/session/Session.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;

void DoorPage::Fields(FieldVisitor& v) {
    v("_text", _text);
    v("_choices", _choices);
}

MonadPtr<int> DoorPage::Choose(Session& session) {
    return Monad::Do<int>([this, &session](IReturn<int>& job) -> Routine {
        int chosen = -1;
        Connections connections;
        for (int i = 0; i < static_cast<int>(_choices.size()); ++i) {
            _choices[static_cast<std::size_t>(i)]->Clicked.Connect(connections, [&chosen, i] { chosen = i; });
        }
        const Common::BackGuard back(session.Device.Views.backButton,
                                     [&] { chosen = static_cast<int>(_choices.size()) - 1; });
        while (chosen < 0) co_yield NextFrame;
        job.Accept(chosen);
    });
}

Routine QuestDoor::Resolve(Session& session, IReturn<std::optional<QuestEndInfo>>& job) {
    static constexpr LeaveQuestResult kResults[] = {LeaveQuestResult::QuestSuccess, LeaveQuestResult::QuestFail,
                                                    LeaveQuestResult::QuestQuit};
    const int choice = co_yield Choose(session);
    job.Accept(QuestEndInfo(kResults[choice], {}));
}

}  // namespace Tavrin::Omber
