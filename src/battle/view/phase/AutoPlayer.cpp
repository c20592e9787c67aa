#include "battle/view/phase/AutoPlayer.h"

#include "battle/model/stones/StonePanel.h"
#include "battle/view/phase/GamePlayCheckContent.h"
#include "battle/view/stage/IBattle.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/InformPanel.h"

namespace GamePlay {

void AutoPlayer::OnUpdate() {
    // Nobody looks at what has changed.
    while (_panel && _panel->IsChanged()) _panel->NextChangeResult();
    IBattle* const battle = IBattle::Current();
    if (battle && _isClickable && _isActive && battle->IsEverythingShown()) battle->Player().AIDecideFriendAction();
}

CheckPanel* AutoPlayer::CheckPanelSmall() { return GetInChildren<::CheckPanel>(true); }
InformPanel* AutoPlayer::InformPanel() { return GetInChildren<::InformPanel>(true); }
GamePlayCheckContent* AutoPlayer::GamePlayCheckPanelContent() { return GetInChildren<GamePlayCheckContent>(true); }

void AutoPlayer::PushStoneAction(const BattleModel::StoneAction& action) { _panel->ExecuteStoneAction(action); }

void AutoPlayer::SetTombs(BattleModel::StoneType type, bool dead) {
    if (!_panel) return;
    if (dead) {
        _panel->SetCurrentAndFutureStonesOfStoneTypeToTomb(type);
    } else {
        _panel->SetCurrentAndFutureStonesOfStoneTypeToNormal(type);
    }
    _panel->PushResultSet();
}

}  // namespace GamePlay
