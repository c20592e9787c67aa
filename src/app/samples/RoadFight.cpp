/*
 * Plays a battle on a stage that is already built, with a new phase object and manager view for
 * each wave. A wave is configured, shown to the onlooker, entered and played, and its phase is
 * removed before the next begins. The stage's battle data are the shared state: they stop the loop
 * early and tell FightOnly what to print before it quits the program.
 */
#include "app/samples/RoadFight.h"

#include <cstdio>

#include "app/samples/RoadStage.h"
#include "battle/model/stones/StonePanel.h"
#include "battle/view/phase/AutoPlayer.h"
#include "battle/view/phase/BattleManagerView.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"

namespace Tavrin::Omber {

using namespace Engine;
using GamePlay::BattleManagerView;
using GamePlay::IBattleUI;

namespace {

SceneObject* BuildDialogs(App& app) {
    SceneObject* dialogs = Instantiate(app.Part<Assets>().Load<Template>("scenes/quest_dialogs"));
    // Without the template an empty object takes its place, so the caller has something to add a
    // component to.
    return dialogs ? dialogs : SceneObject::Create("QuestDialogs");
}

}  // namespace

Tessel::Routine Fight(App& app, RoadStage& stage, std::function<void(BattleManagerView&)> lookOn) {
    stage.isFought = true;
    const BattleModel::BattleFile& battle = stage.Battle();
    // A reference into the scenery, so a player put in here is also what others find there.
    Ref<IBattleUI>& ui = stage.Scenery().Ui;
    if (!ui) ui = BuildDialogs(app)->AddComponent<GamePlay::AutoPlayer>();
    // A battle without a board of its own leaves the panel of the UI as it is.
    if (!battle.Board.empty()) {
        auto stones = std::make_unique<BattleModel::TutorialStoneGenerator>(battle.Board);
        ui->Board().SetPanel(std::make_shared<BattleModel::StonePanel>(std::move(stones)));
    }
    for (std::size_t wave = 0; wave < battle.Waves.size() && !stage.PlayerBattleData()->BattleEnd; ++wave) {
        // The stage's constructor has already set up wave 0.
        if (wave > 0) stage.SetupEnemies(wave);
        const Ref<SceneObject> phase = SceneObject::Create("Current Phase");
        auto& view = *phase->AddComponent<BattleManagerView>();
        view.SetLevel(stage);
        view.SetBattleEndCondition(battle.EndCondition);
        if (lookOn) lookOn(view);
        view.Enter();
        co_yield view.BeforeProcessCoroutine();
        // Indices count from 0 and the tip from 1: the first of three waves is announced as 1 of
        // 3, a single wave not at all.
        const int number = static_cast<int>(wave) + 1, count = static_cast<int>(battle.Waves.size());
        if (count > 1) co_yield ui->StartBattleTip(number, count);
        co_yield view.ProcessCoroutine();
        // The phase may be gone already when the process ends.
        if (phase) Destroy(phase.Get());
    }
    stage.LevelEnd(LeaveQuestResult::QuestSuccess);  // unless it has ended otherwise
    ui->SwitchUI(nullptr);
}

Tessel::Routine FightOnly(App& app, RoadStage& stage) {
    co_yield Fight(app, stage);
    const bool isWon = stage.PlayerBattleData()->BattleResult == LeaveQuestResult::QuestSuccess;
    std::puts(isWon ? "won" : "lost");
    co_yield Tessel::Coroutine::Sleep(3);
    app.Quit();
}

}  // namespace Tavrin::Omber
