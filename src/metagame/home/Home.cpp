#include "metagame/home/Home.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/home/CircularScrollingPanel.h"
#include "metagame/home/FunctionPanel.h"
#include "metagame/home/QuestButton.h"
#include "metagame/home/RegionMapController.h"

using namespace Tavrin::Omber::GUI;

void RegisterHome(Engine::Registry& registry) {
    registry.Add<CircularScrollingPanel>();
    registry.Add<FunctionPanel>();
    registry.Add<QuestButton>();
    registry.Add<RegionMapController>();
    registry.Add<RegionMapPOI>();
}
