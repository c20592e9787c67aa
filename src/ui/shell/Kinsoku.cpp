#include "ui/shell/Kinsoku.h"

#include <algorithm>
#include <vector>

#include "engine/text/Unicode.h"

namespace {

constexpr Kinsoku kTraditionalChinese{
    "!),.:;?]}¢·–—’”•‥…‧′╴、。〉》」』】〕〞︰︱︳︴︶︸︺︼︾﹀﹂﹄﹏﹐﹑﹒﹔﹕﹖﹗﹚﹜﹞！），．：；？］｜｝､",
    "([{£¥‘“‵〈《「『【〔〝︵︷︹︻︽︿﹁﹃﹙﹛﹝（｛"};
constexpr Kinsoku kSimplifiedChinese{
    "!%),.:;>?]}¢¨°·ˇˉ―‖’”…‰′″›℃∶、。〃〉》」』】〕〗〞︶︺︾﹀﹄﹚﹜﹞！＂％＇），．：；？］｀｜｝～￠",
    "$([{£¥·‘“〈《「『【〔〖〝﹙﹛﹝＄（．［｛￡￥"};
constexpr Kinsoku kJapanese{
    "!%),.:;?]}¢°’”‰′″℃、。々〉》」』】〕ぁぃぅぇぉっゃゅょゎ゛゜ゝゞァィゥェォッャュ "
    "ョヮヵヶ・ーヽヾ！％），．：；？］｝｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ￠",
    "$([\\{£¥‘“〈《「『【〔＄（［｛｢￡￥"};
constexpr Kinsoku kKorean{"!%),.:;?]}¢°’”′″℃〉》」』】〕！％），．：；？］｝￠",
                          "$([\\{£¥‘“〈《「『【〔＄（［｛￡￥￦"};

struct LanguageRow {
    std::string_view name;
    const Kinsoku& rules;
};
constexpr LanguageRow kLanguages[] = {
    {"Chinese", kTraditionalChinese},
    {"Chinese (Traditional)", kTraditionalChinese},
    {"Chinese (Simplified)", kSimplifiedChinese},
    {"Japanese", kJapanese},
    {"Korean", kKorean},
};

// Letters, digits, and what tags are made of: they stay together.
bool IsLatin(std::string_view c) {
    constexpr std::string_view kMarks = "<>=/().,#";
    return c.size() == 1 && ((c[0] >= 'a' && c[0] <= 'z') || (c[0] >= 'A' && c[0] <= 'Z') ||
                             (c[0] >= '0' && c[0] <= '9') || kMarks.contains(c[0]));
}

std::vector<std::string_view> Characters(std::string_view text) {
    std::vector<std::string_view> characters;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t begin = at;
        Engine::NextCodePoint(text, at);
        characters.push_back(text.substr(begin, at - begin));
    }
    return characters;
}

// What a line break may stand between. An absent neighbour counts as forbidden.
std::vector<std::string_view> Words(std::string_view text, const Kinsoku& rules) {
    const auto characters = Characters(text);
    std::vector<std::string_view> words;
    std::size_t begin = 0, end = 0;
    const auto close = [&] {
        if (end > begin) words.push_back(text.substr(begin, end - begin));
        begin = end;
    };
    for (std::size_t i = 0; i < characters.size(); ++i) {
        const std::string_view c = characters[i];
        const std::string_view before = i > 0 ? characters[i - 1] : "";
        const std::string_view after = i + 1 < characters.size() ? characters[i + 1] : "";
        // Korean sentences end with a Latin full stop.
        const bool mayBegin = !rules.CannotStartALine.contains(c) && !rules.CannotEndALine.contains(before);
        if ((IsLatin(c) && !IsLatin(before) && mayBegin) || c == "\n") close();
        end += c.size();
        if (c == "\n") {
            close();
            continue;
        }
        if (!IsLatin(after) && !rules.CannotStartALine.contains(after) && !rules.CannotEndALine.contains(c)) close();
    }
    close();
    return words;
}

}  // namespace

const Kinsoku* Kinsoku::Of(std::string_view language) {
    const auto* const found = std::ranges::find(kLanguages, language, &LanguageRow::name);
    return found == std::end(kLanguages) ? nullptr : &found->rules;
}

std::string Kinsoku::Wrap(std::string_view text, float lineWidth, float spaceWidth,
                          Engine::FunctionRef<float(std::string_view word)> measure) const {
    std::string wrapped;
    float width = 0;
    for (const std::string_view word : Words(text, *this)) {
        if (word == "\n") {
            width = 0;
        } else {
            const float own = word == " " ? spaceWidth : measure(word);
            // A word that is too long even alone begins no further line.
            if (width > 0 && width + own > lineWidth) {
                wrapped += '\n';
                width = 0;
                if (word == " ") continue;
            }
            width += own;
        }
        wrapped += word;
    }
    return wrapped;
}
