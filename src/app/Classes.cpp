#include "app/Classes.h"

#include "assets/Classes.h"
#include "assets/records/UIOffsets.h"
#include "async/composable/ExecuterUpdater.h"
#include "battle/view/BattleView.h"
#include "battle/view/effects/BuffAsset.h"
#include "engine/assets/Assets.h"
#include "quest/Quest.h"
#include "quest/preload/StoredAssets.h"
#include "sequencer/Sequencer.h"
#include "ui/common/Widgets.h"
#include "ui/shell/Shell.h"

namespace Tavrin::Omber {

void RegisterGame(Engine::Registry& classes) {
    RegisterExecuters(classes);
    RegisterAssets(classes);
    RegisterWidgets(classes);
    RegisterSequencer(classes);
    RegisterShell(classes);
    RegisterBattleView(classes);
    RegisterQuest(classes);
}

void AddGameLoaders(Engine::App& app) {
    AddOffsetLoaders(app.Part<Engine::Assets>());
    AddQuestLoaders(app.Part<Engine::Assets>());
    app.Part<BuffAssets>();  // brings its own
}

}  // namespace Tavrin::Omber
