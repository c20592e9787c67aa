#pragma once

#include <memory>
#include <vector>

#include "async/intents/Intent.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/PageQueue.h"
#include "ui/shell/ScreenPanel.h"
#include "ui/shell/SyncRows.h"
#include "ui/shell/TopMenuPresenter.h"

namespace Engine {
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber::GUI {
struct FightArrangementResult;
}

namespace Tavrin::Omber {

class LevelSelectInfo;
struct QuestInfo;

// A quest to choose.
class QuestRow final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Show(const QuestInfo& quest);

private:
    Engine::Ref<Engine::LocalizedText> _name;
};

class QuestListPanel final : public ScreenPanel {
public:
    using Quests = std::vector<std::shared_ptr<const QuestInfo>>;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("OnBackButton", &QuestListPanel::OnBackButton); }
    void OnBackButton() { OnBack.Raise(); }
    Tessel::Routine Enter(std::string tag) {
        return EnterScreen([this] { OnBack.Raise(); }, std::move(tag));
    }
    Tessel::Routine Leave(std::string tag) { return LeaveScreen(std::move(tag)); }
    void Show(const Quests& quests);

    Engine::Signal<std::shared_ptr<const QuestInfo>> OnSelectQuest;
    Engine::Signal<> OnBack;

private:
    GUI::RowPool<QuestRow> _rows;
    Engine::Ref<Engine::SceneObject> _list;
};

// The quests of the chapter. A team gets ready for the one that is chosen, or with the ball for the newest. Once it
// goes, the menus end; or they go on with one of the ways.
class QuestListPresenter {
public:
    // Shows the team, and answers whether it goes.
    using ArrangeTeam = Tessel::RoutineFunction<Tessel::IReturn<GUI::FightArrangementResult>&>;

    struct Ways {
        Gyre::Intent back;
        GUI::MakeHeroInformationIntent hero;
    };

    // All outlive it.
    QuestListPresenter(QuestListPanel& view, GUI::IFunctionalView& functionalView, const GUI::PageServices& services,
                       LevelSelectInfo& levels, ArrangeTeam arrangeTeam, Ways ways);

    Tessel::Routine Run(std::string fromTag, Tessel::IReturn<Gyre::Intent>& ret);

private:
    Tessel::Routine LoadOrLeave();
    Tessel::Routine LoadQuests();
    Tessel::Routine EnterQuest(std::shared_ptr<const QuestInfo> quest);
    void Choose(std::shared_ptr<const QuestInfo> quest);
    void LeaveTo(const Gyre::Intent& next);

    QuestListPanel& _view;
    const GUI::PageServices& _services;
    LevelSelectInfo& _levels;
    const ArrangeTeam _arrangeTeam;
    const Ways _ways;
    Gyre::Intent _next;
    QuestListPanel::Quests _quests;
    GUI::PageQueue _queue;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber
