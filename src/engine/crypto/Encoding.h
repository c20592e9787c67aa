#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Bytes as text and back.

// With padding. The reader accepts nothing else, and throws.
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);
// With "-" and "_", without padding. The reader accepts padding too.
std::string ToBase64Url(std::string_view bytes);
std::string FromBase64Url(std::string_view text);

// In lower case.
std::string ToHex(std::string_view bytes);

}  // namespace Engine
