#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Referable.h"

namespace Engine {
class Label;
}

namespace Tavrin::Srt {

// Due from its begin to just before its end, in milliseconds of the film.
struct Subtitle {
    std::int32_t BeginTime = 0;
    std::int32_t EndTime = 0;
    std::string Text;

    friend bool operator==(const Subtitle&, const Subtitle&) = default;
};

namespace SrtParser {
// SubRip. What isn't the head of an entry belongs to the text of the one before.
std::vector<Subtitle> Parse(std::string_view text);
}  // namespace SrtParser

// Shows on a label what is due.
class SubtitlePlayer {
public:
    SubtitlePlayer(std::string_view srt, Engine::Ref<Engine::Label> text);

    // To this second of the film, forwards or back.
    void Advance(float currentTime);

private:
    struct Found {
        std::size_t index;
        bool isDue;
    };
    Found Search(std::size_t startIdx, double t) const;

    Engine::Ref<Engine::Label> _text;
    std::vector<Subtitle> _subtitles;
    std::size_t _subIdx = 0;
};

}  // namespace Tavrin::Srt
