#include "app/Classes.h"

#include "account/Account.h"
#include "app/ApplicationSettings.h"
#include "app/CustomCanvasScaler.h"
#include "app/Main.h"
#include "app/StartCallback.h"
#include "app/intro/IntroMainInstaller.h"
#include "app/intro/MovingPictures.h"
#include "app/intro/Opening.h"
#include "app/metagame/MetagameInstaller.h"
#include "app/session/QuestSummaryInstaller.h"
#include "assets/Classes.h"
#include "assets/records/UIOffsets.h"
#include "async/composable/ExecuterUpdater.h"
#include "battle/view/BattleView.h"
#include "battle/view/effects/BuffAsset.h"
#include "battle/view/stage/BattlerAssets.h"
#include "engine/assets/Assets.h"
#include "guild/Guild.h"
#include "metagame/heroes/Heroes.h"
#include "metagame/home/Home.h"
#include "metagame/store/Store.h"
#include "publisher/Publisher.h"
#include "quest/Quest.h"
#include "quest/preload/StoredAssets.h"
#include "sequencer/Sequencer.h"
#include "tutorial/Tutorial.h"
#include "ui/common/Widgets.h"
#include "ui/shell/Shell.h"

namespace Tavrin::Omber {
namespace {

void RegisterSession(Engine::Registry& classes) {
    classes.Add<Main>();
    classes.Add<StartCallback>();
    classes.Add<CustomCanvasScaler>();
    classes.Add<GUI::ApplicationSettingPanel>();
    classes.Add<GUI::ApplicationSettingInstaller>();
    classes.Add<GUI::VideoScreen>();
    classes.Add<GUI::MovingPictures>();
    classes.Add<GUI::OpeningView>();
    classes.Add<GUI::IntroPanel>();
    classes.Add<GUI::FirstLoginPanel>();
    classes.Add<GUI::IntroMainInstaller>();
    classes.Add<MetagameInstaller>();
    classes.Add<QuestSummaryInstaller>();
}

}  // namespace

void RegisterGame(Engine::Registry& classes) {
    RegisterExecuters(classes);
    RegisterAssets(classes);
    RegisterWidgets(classes);
    RegisterSequencer(classes);
    RegisterShell(classes);
    RegisterBattleView(classes);
    RegisterQuest(classes);
    RegisterHome(classes);
    RegisterHeroes(classes);
    RegisterStore(classes);
    RegisterGuild(classes);
    RegisterAccount(classes);
    RegisterPublisher(classes);
    RegisterTutorial(classes);
    RegisterSession(classes);
}

void AddGameLoaders(Engine::App& app) {
    AddOffsetLoaders(app.Part<Engine::Assets>());
    AddQuestLoaders(app.Part<Engine::Assets>());
    app.Part<BuffAssets>();  // both bring their own
    app.Part<BattlerAssets>();
}

}  // namespace Tavrin::Omber
