#include "app/session/WonQuest.h"

#include "app/session/Session.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Preferences.h"

namespace Tavrin::Omber {

using namespace Engine;

namespace {

constexpr int kMostRefusals = 3;

struct StoredWin {
    std::string RecordId;
    QuestInfo Quest;
    std::vector<int> ChestPicked;
    QuestStatistic Statistic;
    int WinsBefore = 0;  // of the same quest
    int Refusals = 0;    // one for each login

    void Fields(FieldVisitor& v) {
        v("recordId", RecordId);
        v("quest", Quest);
        v("chestPicked", ChestPicked);
        v("statistic", Statistic);
        v("winsBefore", WinsBefore);
        v("refusals", Refusals);
    }
};

std::string KeyOf(const Session& session) { return "quest.won." + session.User().Player().ObjectId(); }

int WinsOf(const Session& session, const std::string& questId) {
    const QuestEntity* const quest = session.User().Player().MyQuests().Find(questId);
    return quest ? quest->WinCount : 0;
}

void Write(const Session& session, const StoredWin& win) {
    Preferences& preferences = session.Device.App.Part<Preferences>();
    preferences.SetText(KeyOf(session), WriteJson(win));
    preferences.Save();  // the next moment may be too late
}

// None when the server has heard of it, though its answer has never come.
std::optional<StoredWin> Read(const Session& session) {
    const std::string text = session.Device.App.Part<Preferences>().GetText(KeyOf(session));
    if (text.empty()) return std::nullopt;
    try {
        auto win = ReadJson<StoredWin>(text);
        if (WinsOf(session, win.Quest.Id) == win.WinsBefore) return win;
    } catch (const Exception&) {
        Log::CurrentException("what is kept of a won quest can't be read");
    }
    return std::nullopt;
}

// A dead line refuses nothing, nor does a server that is being worked on. A failure of this device does: it might come
// at each login, and keep him out for ever. Whoever has set out anew since hears it once.
void Refuse(const Session& session, const ErrorPtr& error) {
    if (Net::IsNetworkError(error) || Net::IsMaintainance(error)) return;
    auto win = Read(session);
    if (!win || win->Refusals >= kMostRefusals - 1 || Net::NetErrorCode(*error) == "ANOTHER_QUEST_ENTERED") {
        return WonQuest::Forget(session);
    }
    ++win->Refusals;
    Write(session, *win);
}

}  // namespace

void WonQuest::Keep(const Session& session, const GameplayArgs& quest, const QuestEndInfo& end) {
    Write(session, {quest.RecordId, *quest.Quest, end.ChestPicked, end.Statistic, WinsOf(session, quest.Quest->Id)});
}

void WonQuest::Forget(const Session& session) {
    Preferences& preferences = session.Device.App.Part<Preferences>();
    preferences.Delete(KeyOf(session));
    preferences.SaveSoon();
}

std::optional<WonQuest> WonQuest::Kept(const Session& session) {
    const auto win = Read(session);
    if (!win) {
        Forget(session);
        return std::nullopt;
    }
    WonQuest won{.Quest = {.RecordId = win->RecordId, .Quest = std::make_shared<QuestInfo>(win->Quest)},
                 .End = {LeaveQuestResult::QuestSuccess, win->ChestPicked}};
    won.End.Statistic = win->Statistic;
    return won;
}

Job WonQuest::Settle(const Session& session, const Job& telling) {
    return telling->Then([&session](Tessel::None) { Forget(session); })->Catch([&session](const ErrorPtr& error) {
        Refuse(session, error);
        return Tessel::Monad::Failed<Tessel::None>(error);
    });
}

}  // namespace Tavrin::Omber
