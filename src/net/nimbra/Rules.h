#pragma once

#include <string_view>

// What the account service takes, and forms look after before they send it.
namespace Tavrin::Nimbra {

// Six characters at least, with a letter or a digit among them.
bool IsNewPassword(std::string_view text);
// 3 to 12 letters, digits or underscores, a letter first.
bool IsSocialName(std::string_view text);

}  // namespace Tavrin::Nimbra
