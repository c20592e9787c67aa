#include "battle/view/phase/RestartBattleWindowPresenter.h"

#include "battle/view/phase/GamePlayCheckContent.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/InformPanel.h"

namespace GamePlay {

using Tavrin::Tessel::IReturn;
using Tavrin::Tessel::Routine;

namespace {

// Translators write the places into the text; what a place is filled with is never searched again.
std::string Say(const char* term, std::initializer_list<std::pair<std::string_view, std::string>> places = {}) {
    const auto translation = Engine::Localization::Current().Translate(term);
    if (!translation) return Engine::Format("Localized string [{0}] not found.", term);
    std::string text;
    for (std::string_view rest = *translation; !rest.empty();) {
        const auto place = std::ranges::find_if(places, [&](const auto& each) { return rest.starts_with(each.first); });
        text += place == places.end() ? std::string(rest.substr(0, 1)) : place->second;
        rest.remove_prefix(place == places.end() ? 1 : place->first.size());
    }
    return text;
}

}  // namespace

Routine RestartBattleWindowPresenter::Enter(const BattleData& run, IReturn<Result>& answer) {
    Result result = Result::Quit;
    co_yield GamePlayCheckContent::UntilFree(_uiController->GamePlayCheckPanelContent());
    if (!_uiController->GamePlayCheckPanelContent()) {
        Engine::Log::Warning("nobody can be told that the battle is lost");
    } else if (run.IsPlayerCanBeRevived()) {
        co_yield OfferRevive(run, result);
    } else {
        co_yield TellGameOver();
    }
    answer.Accept(result);
}

Routine RestartBattleWindowPresenter::OfferRevive(const BattleData& run, Result& answer) {
    GamePlayCheckContent& content = *_uiController->GamePlayCheckPanelContent();
    const int cost = run.CurrentReviveCost();
    content.SetContent(
        Say("gameoverRevive", {{"{gem}", std::to_string(cost)},
                               {"{[currency]}", ":gem:"},
                               {"{reviveCount}", std::to_string(run.MaxReviveTimes - run.ReviveCount)}}));
    const Engine::Ref<CheckPanel> panel = _uiController->CheckPanelSmall();
    co_yield panel->Confirm(&content, ButtonArgs::Default().Enable(run.GetPlayerGem() >= cost));
    if (panel->Yes()) answer = Result::Restart;
}

Routine RestartBattleWindowPresenter::TellGameOver() {
    GamePlayCheckContent& content = *_uiController->GamePlayCheckPanelContent();
    content.SetContent(Say("gameover"));
    co_yield _uiController->InformPanel()->Show(&content);
}

}  // namespace GamePlay
