#include "app/Classes.h"

#include "app/Main.h"
#include "app/StartCallback.h"
#include "app/intro/IntroMainInstaller.h"
#include "app/intro/Opening.h"
#include "app/session/DoorPages.h"
#include "async/composable/ExecuterUpdater.h"
#include "battle/view/BattleView.h"
#include "quest/Quest.h"
#include "sequencer/Sequencer.h"
#include "ui/common/Widgets.h"
#include "ui/shell/Shell.h"

namespace Tavrin::Omber {
namespace {

void RegisterSession(Engine::Registry& classes) {
    classes.Add<Main>();
    classes.Add<StartCallback>();
    classes.Add<GUI::VideoScreen>();
    classes.Add<GUI::OpeningView>();
    classes.Add<GUI::IntroPanel>();
    classes.Add<GUI::FirstLoginPanel>();
    classes.Add<GUI::IntroMainInstaller>();
    classes.Add<MetagameDoor>();
    classes.Add<QuestDoor>();
    classes.Add<SummaryDoor>();
}

}  // namespace

void RegisterGame(Engine::Registry& classes) {
    RegisterExecuters(classes);
    RegisterWidgets(classes);
    RegisterSequencer(classes);
    RegisterShell(classes);
    RegisterBattleView(classes);
    RegisterQuest(classes);
    RegisterSession(classes);
}

}  // namespace Tavrin::Omber
