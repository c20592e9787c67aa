#include "net/http/LanguageName.h"

#include <algorithm>

namespace LanguageName {
namespace {

struct Language {
    std::string_view name, code, suffix;
};

constexpr Language kLanguages[] = {
    {TraditionalChinese1, "zh_TW", "_tw"},
    {TraditionalChinese2, "zh_TW", ""},
    {SimplifiedChinese, "zh_CN", "_cn"},
    {English, "en_US", ""},
    {Japanese, "ja_JP", "_jp"},
    {Korean, "ko_KR", "_kr"},
};

Language Find(std::string_view name) {
    const auto* found = std::ranges::find(kLanguages, name, &Language::name);
    return found == std::end(kLanguages) ? Language() : *found;
}

}  // namespace

std::string_view ToCode(std::string_view name) { return Find(name).code; }

std::string AddSuffixWithLocale(std::string key, std::string_view name) { return key.append(Find(name).suffix); }

}  // namespace LanguageName
