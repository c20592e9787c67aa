#pragma once

#include <string>
#include <string_view>

// What is said in a quest lies in an asset for each language: "main_001_001_dialog_english". Lines go by their key in
// the Traditional Chinese one, wherever they are named. Languages are those of the player's choice; all that are
// unknown read English.
namespace DialogNameManager {

std::string ConcateWithLocale(std::string_view assetKey, std::string_view language);
std::string ConcateWithGivenLocale(std::string_view assetKey, std::string_view locale);  // "ja_JP"

// The same line in another language; empty for a key of any other asset.
std::string ReplaceWithLocale(std::string_view key, std::string_view language);
std::string ReplaceWithGivenLocale(std::string_view key, std::string_view locale);

}  // namespace DialogNameManager
