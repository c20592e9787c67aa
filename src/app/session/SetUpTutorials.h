#pragma once

#include "app/intro/IntroPresenter.h"

namespace Tavrin::Omber {

struct Session;

// Makes the lessons of whoever has just logged in. If he has yet to win the opening battles, he enters their quest.
Tessel::Routine SetUpTutorials(Session& session, Tessel::IReturn<SetupTutorialResult>& job);

}  // namespace Tavrin::Omber
