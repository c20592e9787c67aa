#include "ui/common/StringExtension.h"

#include "engine/text/Unicode.h"

namespace StringExtension {
namespace {

int ColumnsOf(char32_t c) {
    if (c > 0xFFFF) return 2;  // two units of one column each
    const bool isWide = (c >= 0xFF01 && c <= 0xFF5E) || (c >= 0x2E80 && c <= 0x9FFF);
    return isWide ? 2 : 1;
}

}  // namespace

int GetHalfWidthCharCount(std::string_view text) {
    int columns = 0;
    for (std::size_t at = 0; at < text.size();) columns += ColumnsOf(Engine::NextCodePoint(text, at));
    return columns;
}

std::string Truncate(std::string_view text, int maxLength) {
    std::size_t end = 0;
    for (std::size_t at = 0; at < text.size(); end = at) {
        maxLength -= ColumnsOf(Engine::NextCodePoint(text, at));
        if (maxLength < 0) break;
    }
    return std::string(text.substr(0, end));
}

std::string RemoveUTF16SurrogatePairs(std::string_view text) {
    std::string kept;
    for (Engine::TextElements left(text); !left.Ended();) {
        const std::string_view element = left.Next();
        if (!Engine::BeginsBeyondBasicPlane(element)) kept += element;
    }
    return kept;
}

}  // namespace StringExtension
