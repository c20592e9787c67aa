#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

namespace Engine {

// How much nearer than their widths say two neighbours of one face stand, as the font's maker wants it.
class Kerning {
public:
    // One that can't be read wants nothing.
    Kerning(const std::string& file, int face);
    ~Kerning();

    // In ems; negative where they come nearer.
    float Between(char32_t left, char32_t right);

private:
    struct Shaper;
    float Measure(char32_t left, char32_t right) const;

    std::unique_ptr<Shaper> _shaper;
    std::unordered_map<std::uint64_t, float> _known;  // by both characters
};

}  // namespace Engine
