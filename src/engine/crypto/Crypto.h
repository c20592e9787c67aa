#pragma once

#include <memory>
#include <string>
#include <string_view>

struct evp_md_ctx_st;

namespace Engine {

// Hashes, signatures and encryption. Keys, messages and results are bytes; what fails throws.

// A hash over pieces: to recognise damaged files, not to protect anything.
class Md5 {
public:
    Md5();
    void Add(std::string_view bytes);
    // 16 bytes; the next piece begins a new hash.
    std::string Finish();

private:
    struct Free {
        void operator()(evp_md_ctx_st* context) const;
    };
    std::unique_ptr<evp_md_ctx_st, Free> _context;
};

std::string HmacSha1(std::string_view key, std::string_view message);
std::string HmacSha256(std::string_view key, std::string_view message);

// RSA-OAEP with SHA-1, for the public key of this modulus and exponent (big-endian).
std::string EncryptRsa(std::string_view modulus, std::string_view exponent, std::string_view message);

// AES-256-CBC with PKCS#7 padding: a key of 32 bytes, a start of 16.
std::string EncryptAes(std::string_view key, std::string_view start, std::string_view message);
std::string DecryptAes(std::string_view key, std::string_view start, std::string_view encrypted);

// AES-256-GCM under a fresh nonce, which the result carries. Opening fails when a single bit was changed.
std::string Seal(std::string_view key, std::string_view message);
std::string Open(std::string_view key, std::string_view sealed);

// Unpredictable.
std::string RandomBytes(std::size_t count);

// Overwrites a secret, so that it doesn't stay in memory, and empties it.
void Wipe(std::string& secret);

}  // namespace Engine
