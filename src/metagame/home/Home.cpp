#include "metagame/home/Home.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/home/ChapterCoverView.h"
#include "metagame/home/ChapterSelectorView.h"
#include "metagame/home/FunctionPanel.h"
#include "metagame/home/MainPageButton.h"
#include "metagame/home/MainPagePanel.h"
#include "metagame/home/MapScrollingPanel.h"

using namespace Tavrin::Omber::GUI;

void RegisterHome(Engine::Registry& registry) {
    registry.Add<FunctionPanel>();
    registry.Add<ChapterCoverView>();
    registry.Add<ChapterSelectorView>();
    registry.Add<MainPageButton>();
    registry.Add<MainPagePanel>();
    registry.Add<MapScrollingPanel>();
}
