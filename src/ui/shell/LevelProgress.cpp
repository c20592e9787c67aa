#include "ui/shell/LevelProgress.h"

#include <algorithm>
#include <cmath>

#include "async/executors/Coroutine.h"
#include "data/design/HeroData.h"
#include "engine/scene/Transform.h"

namespace Tavrin::Omber::GUI {

using Tessel::Coroutine;

double LevelProgress(int level, int exp, const ExpOfLevel& expOf) {
    const auto from = expOf(level), to = expOf(level + 1);
    if (!from || !to) return level;
    if (*from == *to) return level + 1;
    return level + std::clamp((static_cast<double>(exp) - *from) / (*to - *from), 0.0, 1.0);
}

Tessel::Routine RunLevels(double from, double to, std::function<void(int, float)> onFill,
                          std::function<void(int)> onLevelUp) {
    constexpr double kLevelsPerSecond = 1.6666666;
    constexpr float kPause = 0.5f;
    const auto fill = [&](double at) {
        const double level = std::floor(at);
        onFill(static_cast<int>(level), static_cast<float>(at - level));
    };
    for (double at = from; at < to;) {
        const int before = static_cast<int>(at);
        at = std::min(at + Coroutine::Delta() * kLevelsPerSecond, to);
        if (const int level = static_cast<int>(at); level > before) {
            onFill(before, 1);
            onLevelUp(level);
            co_yield Coroutine::Sleep(kPause);
            fill(at);
        } else {
            fill(at);
            co_yield Tessel::NextFrame;
        }
    }
}

void ShowPart(Engine::RectTransform& filling, float part) {
    filling.SetAnchors(filling.AnchorMin(), {std::clamp(part, 0.0f, 1.0f), filling.AnchorMax().y});
}

void ShowPart(Engine::RectTransform& filling, int level, float part) {
    ShowPart(filling, level < HeroData::MAX_LEVEL ? part : 1);  // the player's own is the same
}

}  // namespace Tavrin::Omber::GUI
