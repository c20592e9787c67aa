#pragma once

#include <algorithm>

#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

// Keeps so many objects, and of more only those that were used last.
template <class TKey, class TValue>
class LruCache {
public:
    explicit LruCache(int maxObjects) : _maxObjects(static_cast<std::size_t>(std::max(maxObjects, 1))) {}

    // Throws for a key that is there already.
    void Add(TKey key, TValue value) {
        if (_data.Contains(key)) throw Engine::Exception("the cache has this object already");
        if (IsFull()) DropOldest();
        _data.Add(std::move(key), std::move(value));
    }
    // None when it isn't there; else it counts as used.
    TValue* TryGetValue(const TKey& key) {
        TValue* known = _data.Find(key);
        if (!known) return nullptr;
        TValue value = std::move(*known);
        _data.Remove(key);
        return &_data.Add(key, std::move(value));
    }
    bool Contains(const TKey& key) const { return _data.Contains(key); }
    bool IsFull() const { return _data.size() >= _maxObjects; }
    void ClearOutdatedData(int minPreserves) {
        while (_data.size() > static_cast<std::size_t>(std::max(minPreserves, 0))) DropOldest();
    }

private:
    void DropOldest() {
        const TKey oldest = _data.begin()->first;
        _data.Remove(oldest);
    }

    std::size_t _maxObjects;
    Engine::OrderedMap<TKey, TValue> _data;  // the least recently used first
};

}  // namespace Tavrin::Omber
