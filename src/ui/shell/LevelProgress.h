#pragma once

#include <functional>
#include <optional>

#include "async/executors/Routine.h"

namespace Engine {
class RectTransform;
}

namespace Tavrin::Omber::GUI {

// The experience at which a level begins, counted from the beginning; none for a level that there isn't.
using ExpOfLevel = std::function<std::optional<int>(int level)>;

// The level and the part of the way to the next one: 2.25. At the highest level it is exactly that level.
double LevelProgress(int level, int exp, const ExpOfLevel& expOf);

// Fills a bar from one progress to another, as the frames go by: `onFill(level, part)`. A level takes 0.6 seconds, and
// is told of before the bar goes on, half a second later.
Tessel::Routine RunLevels(double from, double to, std::function<void(int level, float part)> onFill,
                          std::function<void(int level)> onLevelUp);

// Makes a bar's filling as long as this part of what it lies in.
void ShowPart(Engine::RectTransform& filling, float part);
// The same for the part of a level. The highest one is always full.
void ShowPart(Engine::RectTransform& filling, int level, float part);

}  // namespace Tavrin::Omber::GUI
