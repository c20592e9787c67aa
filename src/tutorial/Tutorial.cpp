#include "tutorial/Tutorial.h"

#include "tutorial/InGameTutorialUiView.h"
#include "tutorial/MetagameTutorialUiView.h"
#include "tutorial/TutorialScreenMaskView.h"

void RegisterTutorial(Engine::Registry& registry) {
    registry.Add<Tavrin::TutorialScreenMask::TutorialScreenMaskView>();
    registry.Add<Tavrin::Omber::Tutorial::Metagame::MetagameTutorialUiView>();
    registry.Add<Tavrin::Omber::Tutorial::Battle::InGameTutorialUiView>();
}
