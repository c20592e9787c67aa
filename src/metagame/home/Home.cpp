#include "metagame/home/Home.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/home/FunctionPanel.h"

void RegisterHome(Engine::Registry& registry) { registry.Add<Tavrin::Omber::GUI::FunctionPanel>(); }
