#include "metagame/heroes/Heroes.h"

#include "engine/scene/ClassInfo.h"
#include "metagame/heroes/HeroFigureViewController.h"

void RegisterHeroes(Engine::Registry& registry) { registry.Add<Tavrin::Omber::GUI::HeroFigureViewController>(); }
