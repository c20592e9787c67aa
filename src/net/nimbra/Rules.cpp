#include "net/nimbra/Rules.h"

#include "engine/text/Unicode.h"

namespace Tavrin::Nimbra {

namespace {

constexpr std::string_view kLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
constexpr std::string_view kDigits = "0123456789";

bool Holds(std::string_view set, char c) { return set.find(c) != std::string_view::npos; }

}  // namespace

bool IsNewPassword(std::string_view text) {
    return Engine::Utf16Length(text) >= 6 && (text.find_first_of(kLetters) != std::string_view::npos ||
                                              text.find_first_of(kDigits) != std::string_view::npos);
}

bool IsSocialName(std::string_view text) {
    if (text.size() < 3 || text.size() > 12 || !Holds(kLetters, text.front())) return false;
    for (const char c : text) {
        if (!Holds(kLetters, c) && !Holds(kDigits, c) && c != '_') return false;
    }
    return true;
}

}  // namespace Tavrin::Nimbra
