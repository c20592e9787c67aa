#pragma once

#include <functional>
#include <initializer_list>
#include <list>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_set>
#include <utility>

#include "engine/core/Error.h"
#include "engine/data/Fields.h"

namespace Engine {

// A map that keeps the order of insertion. An entry's address stays the same until it is removed.
template <class K, class V>
class OrderedMap {
public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;
    using Items = std::list<value_type>;
    using iterator = typename Items::iterator;
    using const_iterator = typename Items::const_iterator;
    // What a key is looked up by: a text needs no copy.
    using KeyView = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> items) {
        for (const auto& [key, value] : items) Add(key, value);
    }
    OrderedMap(const OrderedMap& other) : _items(other._items) {
        for (auto item = _items.begin(); item != _items.end(); ++item) _index.insert(item);
    }
    OrderedMap(OrderedMap&& other) noexcept { swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        swap(other);
        return *this;
    }

    // Throws when the key is known.
    V& Add(K key, V value) {
        if (Find(key)) throw Exception("the key \"" + TextOf(key) + "\" is there already");
        return Append(std::move(key), std::move(value))->second;
    }
    // Replaces the value of a known key, which keeps its place.
    V& Set(K key, V value) {
        if (V* known = Find(key)) return *known = std::move(value);
        return Append(std::move(key), std::move(value))->second;
    }
    // None when the key is unknown.
    V* Find(KeyView key) {
        const auto found = _index.find(key);
        return found == _index.end() ? nullptr : &(*found)->second;
    }
    const V* Find(KeyView key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    // Throws, with the key in the text, when it is unknown.
    V& At(KeyView key) {
        if (V* value = Find(key)) return *value;
        throw Exception("there is no key \"" + TextOf(key) + "\"");
    }
    const V& At(KeyView key) const { return const_cast<OrderedMap*>(this)->At(key); }
    bool Contains(KeyView key) const { return Find(key) != nullptr; }
    bool Remove(KeyView key) {
        const auto found = _index.find(key);
        if (found == _index.end()) return false;
        const auto item = *found;
        _index.erase(found);
        _items.erase(item);
        return true;
    }

    // As the standard's maps.
    std::pair<iterator, bool> try_emplace(const K& key) {
        const auto found = _index.find(key);
        if (found != _index.end()) return {*found, false};
        return {Append(key, V()), true};
    }
    std::size_t size() const { return _items.size(); }
    bool empty() const { return _items.empty(); }
    void clear() {
        _index.clear();
        _items.clear();
    }
    auto begin() { return _items.begin(); }
    auto end() { return _items.end(); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    void swap(OrderedMap& other) noexcept {
        _items.swap(other._items);
        _index.swap(other._index);
    }

private:
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(KeyView key) const { return std::hash<std::remove_cvref_t<KeyView>>()(key); }
        std::size_t operator()(iterator item) const { return operator()(KeyView(item->first)); }
    };
    struct Same {
        using is_transparent = void;
        bool operator()(iterator a, iterator b) const { return a->first == b->first; }
        bool operator()(iterator a, KeyView b) const { return a->first == b; }
        bool operator()(KeyView a, iterator b) const { return a == b->first; }
    };

    iterator Append(K key, V value) {
        _items.emplace_back(std::move(key), std::move(value));
        return *_index.insert(std::prev(_items.end())).first;
    }
    static std::string TextOf(KeyView key) {
        if constexpr (NamedEnum<K>) {
            return NameOf(key);
        } else if constexpr (std::is_enum_v<K>) {
            return std::to_string(static_cast<std::int64_t>(key));
        } else if constexpr (std::is_arithmetic_v<K>) {
            return std::to_string(key);
        } else {
            return std::string(key);
        }
    }

    Items _items;
    std::unordered_set<iterator, Hash, Same> _index;
};

}  // namespace Engine
