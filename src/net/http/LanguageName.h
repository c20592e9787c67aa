#pragma once

#include <string>
#include <string_view>

// The names that languages have for the player's choice, and what else they are called by.
namespace LanguageName {

inline constexpr std::string_view TraditionalChinese1 = "Chinese";
inline constexpr std::string_view TraditionalChinese2 = "Chinese (Traditional)";
inline constexpr std::string_view SimplifiedChinese = "Chinese (Simplified)";
inline constexpr std::string_view English = "English";
inline constexpr std::string_view Japanese = "Japanese";
inline constexpr std::string_view Korean = "Korean";

// "ja_JP"; empty for any other name.
std::string_view ToCode(std::string_view name);

// The key of the picture for this language; the plain key where all share one.
std::string AddSuffixWithLocale(std::string key, std::string_view name);

}  // namespace LanguageName
