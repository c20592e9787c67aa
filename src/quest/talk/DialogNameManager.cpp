#include "quest/talk/DialogNameManager.h"

#include <algorithm>
#include <utility>

#include "net/http/LanguageName.h"

namespace DialogNameManager {
namespace {

constexpr std::string_view kDialogPostfix = "_dialog_chinesetraditional";

constexpr std::pair<std::string_view, std::string_view> kSuffixes[] = {
    {LanguageName::TraditionalChinese1, "_chinesetraditional"},
    {LanguageName::TraditionalChinese2, "_chinesetraditional"},
    {LanguageName::SimplifiedChinese, "_chinesesimplified"},
    {LanguageName::Japanese, "_japanese"},
    {LanguageName::Korean, "_korean"},
};

std::string_view SuffixOf(std::string_view language) {
    const auto* const found =
        std::ranges::find(kSuffixes, language, &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(kSuffixes) ? "_english" : found->second;
}

}  // namespace

std::string ConcateWithLocale(std::string_view assetKey, std::string_view language) {
    return std::string(assetKey).append("_dialog").append(SuffixOf(language));
}

std::string ReplaceWithLocale(std::string_view key, std::string_view language) {
    const std::size_t postfix = key.find(kDialogPostfix);
    if (postfix == std::string_view::npos) return {};
    return ConcateWithLocale(key.substr(0, postfix), language).append(key.substr(postfix + kDialogPostfix.size()));
}

}  // namespace DialogNameManager
