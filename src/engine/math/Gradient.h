#pragma once

#include <vector>

#include "engine/math/Color.h"

namespace Engine {

// The colour at a time of a gradient; its alpha counts for nothing.
struct GradientColorKey {
    Color color;
    float time = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"color", 1}, color);
        v({"time", 2}, time);
    }
    void OnBlank() { color = {0, 0, 0, 0}; }
    friend bool operator==(const GradientColorKey&, const GradientColorKey&) = default;
};

struct GradientAlphaKey {
    float alpha = 1, time = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"alpha", 1}, alpha);
        v({"time", 2}, time);
    }
    void OnBlank() { alpha = 0; }
    friend bool operator==(const GradientAlphaKey&, const GradientAlphaKey&) = default;
};

// A colour over the times 0 to 1, with keys of its own for the alpha. A new one is white, with one key of each kind.
class Gradient {
public:
    Gradient() = default;
    Gradient(std::vector<GradientColorKey> colors, std::vector<GradientAlphaKey> alphas)
        : _colors(std::move(colors)), _alphas(std::move(alphas)) {
        OnRestored();
    }

    Color Evaluate(float time) const;
    const std::vector<GradientColorKey>& ColorKeys() const { return _colors; }
    const std::vector<GradientAlphaKey>& AlphaKeys() const { return _alphas; }

    void Fields(FieldVisitor& v) {
        v(Key("colorKeys", 1).Array(), _colors);
        v(Key("alphaKeys", 2).Array(), _alphas);
    }
    void OnRestored();
    friend bool operator==(const Gradient&, const Gradient&) = default;

private:
    std::vector<GradientColorKey> _colors{{}};
    std::vector<GradientAlphaKey> _alphas{{}};
};

}  // namespace Engine
