#include "quest/talk/DialogNameManager.h"

#include <algorithm>
#include <utility>

#include "net/http/LanguageName.h"

namespace DialogNameManager {
namespace {

constexpr std::string_view kDialogPostfix = "_dialog_chinesetraditional";

constexpr std::pair<std::string_view, std::string_view> kSuffixes[] = {
    {"zh_TW", "_chinesetraditional"},
    {"zh_CN", "_chinesesimplified"},
    {"ja_JP", "_japanese"},
    {"ko_KR", "_korean"},
};

}  // namespace

std::string ConcateWithGivenLocale(std::string_view assetKey, std::string_view locale) {
    const auto* const found =
        std::ranges::find(kSuffixes, locale, &std::pair<std::string_view, std::string_view>::first);
    return std::string(assetKey).append("_dialog").append(found == std::end(kSuffixes) ? "_english" : found->second);
}

std::string ReplaceWithGivenLocale(std::string_view key, std::string_view locale) {
    const std::size_t postfix = key.find(kDialogPostfix);
    if (postfix == std::string_view::npos) return {};
    return ConcateWithGivenLocale(key.substr(0, postfix), locale).append(key.substr(postfix + kDialogPostfix.size()));
}

std::string ConcateWithLocale(std::string_view assetKey, std::string_view language) {
    return ConcateWithGivenLocale(assetKey, LanguageName::ToCode(language));
}

std::string ReplaceWithLocale(std::string_view key, std::string_view language) {
    return ReplaceWithGivenLocale(key, LanguageName::ToCode(language));
}

}  // namespace DialogNameManager
