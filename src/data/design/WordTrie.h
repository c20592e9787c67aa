#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/text/Unicode.h"

namespace Tavrin::Omber {

// Words with something about each, and how to hide them in a text. Letters count as they are written: "Bad" isn't
// "bad".
template <class T>
class WordTrie {
public:
    // A word that is there already keeps what it has.
    void Add(std::string_view key, T word) {
        std::uint32_t node = 0;
        for (std::size_t at = 0; at < key.size();) node = Child(node, Engine::NextCodePoint(key, at));
        if (!_nodes[node].word) _nodes[node].word = std::move(word);
    }

    // The text with each letter of each word replaced, also where words overlap. It keeps its length in UTF-16.
    std::string Filter(std::string_view text, char filterChar) const {
        std::string result;
        std::size_t hidden = 0;  // up to where the text is hidden
        for (std::size_t at = 0; at < text.size();) {
            const std::size_t start = at;
            if (const std::size_t end = EndOfWord(text, start); end > start) {
                Engine::Log::Debug("\"" + std::string(text.substr(start, end - start)) + "\"");
                hidden = std::max(hidden, end);
            }
            const char32_t letter = Engine::NextCodePoint(text, at);
            if (start < hidden) {
                result.append(letter > 0xFFFF ? 2 : 1, filterChar);
            } else {
                result.append(text.substr(start, at - start));
            }
        }
        return result;
    }

    // None for a word that isn't there.
    const T* Find(std::string_view key) const {
        std::uint32_t node = 0;
        for (std::size_t at = 0; at < key.size();) {
            if (!(node = Next(node, Engine::NextCodePoint(key, at)))) return nullptr;
        }
        return _nodes[node].word ? &*_nodes[node].word : nullptr;
    }

private:
    struct Node {
        std::vector<std::pair<char32_t, std::uint32_t>> next;  // sorted
        std::optional<T> word;
    };

    // 0, the root, when there is none.
    std::uint32_t Next(std::uint32_t node, char32_t letter) const {
        const auto& next = _nodes[node].next;
        const auto found = std::ranges::lower_bound(next, letter, {}, &std::pair<char32_t, std::uint32_t>::first);
        return found != next.end() && found->first == letter ? found->second : 0;
    }
    std::uint32_t Child(std::uint32_t node, char32_t letter) {
        if (const std::uint32_t known = Next(node, letter)) return known;
        const auto made = static_cast<std::uint32_t>(_nodes.size());
        auto& next = _nodes[node].next;
        next.emplace(std::ranges::lower_bound(next, letter, {}, &std::pair<char32_t, std::uint32_t>::first), letter,
                     made);
        _nodes.emplace_back();
        return made;
    }
    // Of the longest word that begins at an offset; the offset itself when none does.
    std::size_t EndOfWord(std::string_view text, std::size_t start) const {
        std::size_t end = start;
        std::uint32_t node = 0;
        for (std::size_t at = start; at < text.size();) {
            node = Next(node, Engine::NextCodePoint(text, at));
            if (!node) break;
            if (_nodes[node].word) end = at;
        }
        return end;
    }

    std::vector<Node> _nodes = std::vector<Node>(1);
};

}  // namespace Tavrin::Omber
