#include "app/script/FightWords.h"

#include <optional>

#include "app/samples/RoadFight.h"
#include "app/samples/RoadStage.h"
#include "app/script/Script.h"
#include "app/script/ScriptWords.h"
#include "async/composable/ExecuterTable.h"
#include "battle/view/board/StoneButtonView.h"
#include "battle/view/board/StonePanelView.h"
#include "battle/view/interface/BottomUIController.h"
#include "battle/view/interface/CustomUIController.h"
#include "battle/view/phase/BattleManagerView.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/testing/Touch.h"
#include "engine/ui/Input.h"
#include "quest/level/LevelManagerView.h"
#include "ui/shell/InformPanel.h"

namespace Tavrin::Omber {

using namespace Engine;
using GamePlay::BattleManagerView;
using GamePlay::CustomUIController;

namespace {

GamePlay::IBattleLevel* Level() { return dynamic_cast<GamePlay::IBattleLevel*>(&ILevelStage::Current()); }
CustomUIController* Ui() { return Level() ? dynamic_cast<CustomUIController*>(Level()->Scenery().Ui.Get()) : nullptr; }

// A quest begins its fights by itself. On a piece of road, this steps beside the script, on the stage's own time.
void Begin(App& app) {
    if (!Level()) throw Exception("there is nobody to fight");
    auto* stage = dynamic_cast<RoadStage*>(Level());
    if (stage && !std::exchange(stage->isFought, true)) ExecuterTable::AlwaysRunExecutor().Run(Fight(app, *stage));
}

// Whether the level is past its fight: a piece of road has nothing else.
bool IsPastFight() {
    if (!Level() || Level()->PlayerBattleData()->BattleEnd) return true;
    const auto* const quest = dynamic_cast<GamePlay::LevelManagerView*>(Level());
    return quest && !dynamic_cast<BattleManagerView*>(quest->CurrentPhase());
}

// What the board search would erase, while the player is asked.
std::optional<BattleModel::GroupEraseStoneAction> BestErase(CustomUIController& ui) {
    using BattleModel::BattleManager;
    GamePlay::IBattle* const battle = GamePlay::IBattle::Current();
    if (!battle || !ui.Bottom().IsClickable() || ui.Stones().Controller().IsMoving()) return std::nullopt;
    BattleManager& model = battle->Model();
    const bool isAsked = model.State() == BattleManager::BattleState::TurnExecuting &&
                         model.CurrentTurn() == BattleModel::BattleTurn::FriendTurn &&
                         !model.PlayerCommander().IsCommandingFinished();
    const auto operation = isAsked ? model.PlayerCommander().SearchBoard() : std::nullopt;
    return operation ? std::optional(BattleModel::GroupEraseStoneAction(*operation)) : std::nullopt;
}

Vector2 PointOfStone(int row, int column) {
    const auto* const ui = Ui();
    const auto* const stone = ui ? ui->Stones().StoneAt(row, column) : nullptr;
    if (!stone) throw Exception("there is no such stone");
    return ScreenPointOf(stone->Object());
}

// What a lesson shows lies over the stones until one has seen it.
std::optional<Vector2> ButtonOfLesson() {
    for (const char* button : {"Lesson/Erasing/Confirm", "Lesson/Reviving/Confirm"}) {
        if (const auto point = PointInReach(button)) return point;
    }
    return std::nullopt;
}

// Over the stones from one corner to the other.
Routine Erase(Script& script, BattleModel::GroupEraseStoneAction erase) {
    const Vector2 from = PointOfStone(erase.row, erase.column);
    const Vector2 to = PointOfStone(erase.row + erase.height - 1, erase.column + erase.width - 1);
    Input& input = script.App().Part<Input>();
    input.PointerDown(from);
    co_yield Tessel::NextFrame;
    if (from != to) input.PointerMove(to);
    co_yield Tessel::Coroutine::Sleep(0.25f);
    input.PointerUp(to);
    co_yield Tessel::NextFrame;
}

}  // namespace

Routine FightByTouch(Script& script, int turns) {
    Begin(script.App());
    auto* const ui = Ui();
    const auto isOver = [&] { return IsPastFight() || (ui && ui->InformPanel()->IsShown()); };
    while (!isOver()) {
        if (ui && ui->Bottom().IsAssistantChoosing()) throw Exception("stones are being picked for an assistant");
        const auto erase = ui ? BestErase(*ui) : std::nullopt;
        if (!erase) {
            co_yield Tessel::NextFrame;
        } else if (const auto button = ButtonOfLesson()) {
            co_yield Hold(script, *button);
        } else if (turns-- == 0) {
            break;
        } else {
            co_yield Erase(script, *erase);
        }
    }
}

void AddFightWords(Script& script) {
    // Columns and rows count from 1, at the upper left.
    const auto addStoneWord = [&script](const char* form, void (Input::*act)(Vector2)) {
        script.Add(form, [&script, act](ScriptLine line) -> Routine {
            const Vector2 point =
                PointOfStone(static_cast<int>(line.Number(1)) - 1, static_cast<int>(line.Number(0)) - 1);
            (script.App().Part<Input>().*act)(point);
            co_yield Tessel::NextFrame;
        });
    };
    addStoneWord("press stone X Y", &Input::PointerDown);
    addStoneWord("move to stone X Y", &Input::PointerMove);
    addStoneWord("release at stone X Y", &Input::PointerUp);
    script.Add("begin fight", [&script](ScriptLine) -> Routine {
        Begin(script.App());
        co_return;
    });
    script.Add("fight", [&script](ScriptLine) { return FightByTouch(script); });
    script.Add("fight COUNT turns",
               [&script](ScriptLine line) { return FightByTouch(script, static_cast<int>(line.Number(0))); });
}

}  // namespace Tavrin::Omber
