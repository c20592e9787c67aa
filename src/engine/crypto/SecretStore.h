#pragma once

#include <string>
#include <string_view>

#include "engine/core/App.h"

namespace Engine {

// Protects what the program stores and others shall not read, under a random key in a file that only its owner can
// read.
class SecretStore : public AppPart {
public:
    explicit SecretStore(App& app);

    std::string Protect(std::string_view secret);
    // Throws when the bytes were changed, or protected under another key.
    std::string Unprotect(std::string_view bytes) const;

private:
    std::string _keyFile;
};

}  // namespace Engine
