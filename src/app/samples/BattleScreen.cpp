#include "app/samples/BattleScreen.h"

#include "app/samples/RoadStage.h"
#include "battle/view/interface/BottomUIController.h"
#include "battle/view/interface/CustomUIController.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "ui/common/GameAudio.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/PanelContents.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::NextFrame;

BattleScreen::BattleScreen(App& app) : _app(app), _backButton(app.Part<Input>()) {
    SceneObject* const page = Instantiate(app.Part<Assets>().Load<Template>("pages/battle"));
    _ui = page ? page->Get<GamePlay::CustomUIController>() : nullptr;
    if (!_ui) throw Exception("there is no page for battles");
    _ui->Dialogs().Initialize(_backButton, &app.Part<Common::Audio::GameAudio>().Presenter());
}

void BattleScreen::Open(RoadStage& stage) {
    _ui->Bottom().SetAssistants(stage.Assistants());
    _executer.Run(_backButton.CheckBackButtonState());
    _executer.Run(WatchTheWayOut(&stage));
    _app.At(Phase::Update, 0, [this, executer = Ref<Dravel::CoroutineExecuter>(&_executer)] {
        if (executer) executer->Update(_app.Clock().Delta());
    });
}

Tessel::Routine BattleScreen::WatchTheWayOut(Ref<RoadStage> stage) {
    bool isAsked = false;
    const Common::BackGuard back(_backButton, [&] { isAsked = true; });
    Connections connections;
    _ui->LeaveButton().Clicked.Connect(connections, [&] { isAsked = true; });
    auto* const question = _ui->Object().FindChild("Lent/Leaving")->Get<CommonContent>();
    for (;; co_yield NextFrame) {
        if (!std::exchange(isAsked, false)) continue;
        const Ref<CheckPanel> panel = _ui->CheckPanelSmall();
        co_yield panel->Confirm(question, ButtonArgs::Default());
        isAsked = false;
        if (!panel->Yes()) continue;
        if (stage) stage->LevelEnd(LeaveQuestResult::QuestQuit);
        _app.Quit();
        co_return;
    }
}

}  // namespace Tavrin::Omber
