#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Tavrin::Crypto {

class KeyHolder;

// A key for the moment of its use; its bytes are overwritten when it goes.
class Key {
public:
    Key(const Key&) = delete;
    Key& operator=(const Key&) = delete;
    ~Key();

    const std::string& Bytes() const { return _bytes; }

private:
    friend class KeyHolder;
    explicit Key(const KeyHolder& holder);

    std::string _bytes;
};

// Keeps a key in pieces of random sizes and places, so that memory never shows it whole.
class KeyHolder {
public:
    // Throws for a key of less than 8 bytes.
    explicit KeyHolder(std::string_view key);

    Key Fetch() const { return Key(*this); }

private:
    friend class Key;

    std::vector<std::string> _keyMatrix;
    std::vector<std::size_t> _order;  // the place of each piece
    std::size_t _length;
};

using KeyHolderPtr = std::shared_ptr<const KeyHolder>;

}  // namespace Tavrin::Crypto
