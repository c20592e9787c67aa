/*
 * Holds a color in two forms: Color with floats for calculating, and Color32 with bytes for
 * storing compactly. They convert into each other implicitly; going to bytes clamps and rounds,
 * going to floats divides by 255.
 */
#pragma once

#include <cstdint>

#include "engine/math/Vector.h"

namespace Engine {

// Starts as opaque white. Channels may leave the range from 0 to 1 until the color becomes a
// Color32.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"r", 1}, r);
        v({"g", 2}, g);
        v({"b", 3}, b);
        v({"a", 4}, a);
    }
    // "#RRGGBB" or "#RRGGBBAA".
    static bool FromText(std::string_view text, Color& color);
    std::string ToText() const;

    friend bool operator==(const Color&, const Color&) = default;
    // The operators treat alpha like the other channels and don't clamp: 0.8 + 0.5 stays 1.3, and
    // one opaque color minus another has alpha 0.
    friend Color operator+(const Color& a, const Color& b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
    friend Color operator-(const Color& a, const Color& b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }
    friend Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
    friend Color operator*(const Color& a, float f) { return {a.r * f, a.g * f, a.b * f, a.a * f}; }
};

// What vertices carry: eight bits a channel.
struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    Color32() = default;
    constexpr Color32(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    // Loses what lies between two of the 256 steps and beyond the range.
    Color32(const Color& color);

    void Fields(FieldVisitor& v) {
        v("r", r);
        v("g", g);
        v("b", b);
        v("a", a);
    }
    static bool FromText(std::string_view text, Color32& color);
    // The detour through Color is harmless, since each byte divided by 255 rounds back to itself.
    std::string ToText() const { return Color(*this).ToText(); }

    operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }
    friend bool operator==(const Color32&, const Color32&) = default;
};

}  // namespace Engine
