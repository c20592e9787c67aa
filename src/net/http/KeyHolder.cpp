#include "net/http/KeyHolder.h"

#include <algorithm>
#include <numeric>
#include <random>

#include "engine/core/Error.h"
#include "engine/crypto/Crypto.h"

namespace Tavrin::Crypto {
namespace {

constexpr std::size_t kLeast = 8, kMostPieces = 64;

std::size_t Between(std::size_t first, std::size_t last, std::random_device& chance) {
    return std::uniform_int_distribution(first, last)(chance);
}

// As many sizes as pieces; none is 0.
std::vector<std::size_t> GetSizeArray(std::size_t total, std::size_t count, std::random_device& chance) {
    std::vector<std::size_t> sizes(count, total / count);
    sizes.back() += total % count;
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t moved = Between(0, sizes[i] - 1, chance);
        sizes[i] -= moved;
        sizes[Between(i, count - 1, chance)] += moved;
    }
    return sizes;
}

}  // namespace

Key::Key(const KeyHolder& holder) {
    _bytes.reserve(holder._length);
    for (const std::size_t place : holder._order) _bytes += holder._keyMatrix[place];
}

Key::~Key() { Engine::Wipe(_bytes); }

KeyHolder::KeyHolder(std::string_view key) : _length(key.size()) {
    if (key.size() < kLeast) throw Engine::Exception("a key needs at least 8 bytes");
    std::random_device chance;
    _order.resize(std::min(key.size() / kLeast, kMostPieces));
    std::iota(_order.begin(), _order.end(), 0);
    std::ranges::shuffle(_order, chance);

    _keyMatrix.resize(_order.size());
    const std::vector<std::size_t> sizes = GetSizeArray(key.size(), _order.size(), chance);
    for (std::size_t piece = 0; piece < sizes.size(); ++piece) {
        _keyMatrix[_order[piece]] = key.substr(0, sizes[piece]);
        key.remove_prefix(sizes[piece]);
    }
}

}  // namespace Tavrin::Crypto
