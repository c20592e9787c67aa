#pragma once

#include "engine/scene/Component.h"

// Marks the object that shows a quest's title, for those who test by looking things up.
class QuestTitleForQA final : public Engine::Component {};
