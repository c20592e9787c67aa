#include "battle/view/information/SkillTranslation.h"

#include <algorithm>
#include <array>

#include "engine/text/Format.h"

namespace {

struct Kind {
    std::string_view name;
    float factor;
    std::string_view color;
};
constexpr std::array kKinds{
    Kind{"ATK", 1, "dc5236"},
    Kind{"ARM", 1.2f, "ffb70b"},
    Kind{"HEAL", 0.9f, "90cb5f"},
    Kind{"BK", 0.75f, "dc5236"},
};

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsWord(char c) { return IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }

// Takes what the test holds for off the text's front.
template <class Test>
std::string_view TakeWhile(std::string_view& text, Test test) {
    const auto end = std::ranges::find_if_not(text, test);
    const std::string_view taken = text.substr(0, static_cast<std::size_t>(end - text.begin()));
    text.remove_prefix(taken.size());
    return taken;
}

// ":0.5", ":.5", ":2". A dot without digits behind it belongs to the text; of several dots the last one counts.
float TakeRatio(std::string_view& text) {
    if (!text.starts_with(':')) return 1;
    text.remove_prefix(1);
    std::string number(TakeWhile(text, IsDigit));
    std::string_view rest = text;
    const bool hasDots = !TakeWhile(rest, [](char c) { return c == '.'; }).empty();
    if (const std::string_view decimals = TakeWhile(rest, IsDigit); hasDots && !decimals.empty()) {
        number = (number.empty() ? "0" : number) + "." + std::string(decimals);
        text = rest;
    }
    return number.empty() ? 1 : std::stof(number);
}

std::string ValueOf(std::string_view type, float ratio, int power, bool changeColor) {
    const auto kind = std::ranges::find(kKinds, type, &Kind::name);
    if (kind == kKinds.end()) return "Error";
    const std::string value = std::to_string(static_cast<int>(static_cast<float>(power) * (ratio * kind->factor)));
    return changeColor ? Engine::Format("<color=#{0}>{1}</color>", kind->color, value) : value;
}

}  // namespace

std::string SkillTranslation::Replace(std::string_view input, int characterFullPowerValue, bool changeColor) {
    std::string output;
    while (!input.empty()) {
        output += TakeWhile(input, [](char c) { return c != '$'; });
        if (input.empty()) break;
        input.remove_prefix(1);
        const std::string_view type = TakeWhile(input, IsWord);
        output += type.empty() ? "$" : ValueOf(type, TakeRatio(input), characterFullPowerValue, changeColor);
    }
    return output;
}
