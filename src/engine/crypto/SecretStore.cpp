#include "engine/crypto/SecretStore.h"

#include "engine/crypto/Crypto.h"
#include "engine/io/Files.h"

namespace Engine {
namespace {

constexpr std::size_t kKeySize = 32;

// A key that is in memory only while it is used.
struct SecretKey {
    std::string bytes;
    ~SecretKey() { Wipe(bytes); }
};

}  // namespace

SecretStore::SecretStore(App& app) : _keyFile(Files::JoinSafe(app.Part<Paths>().DataPath(), "secret.key")) {}

std::string SecretStore::Protect(std::string_view secret) {
    SecretKey key{Files::Exists(_keyFile) ? Files::Read(_keyFile) : ""};
    if (key.bytes.size() != kKeySize) {
        if (Files::FolderExists(_keyFile)) Files::SetAside(_keyFile);
        key.bytes = RandomBytes(kKeySize);
        Files::WriteAtomically(_keyFile, key.bytes);
    }
    return Seal(key.bytes, secret);
}

std::string SecretStore::Unprotect(std::string_view bytes) const {
    const SecretKey key{Files::Read(_keyFile)};
    return Open(key.bytes, bytes);
}

}  // namespace Engine
