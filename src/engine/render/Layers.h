#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Fields.h"

namespace Engine {

// The layers that cameras choose from, by fixed numbers from 0 to 31.
namespace Layers {
inline constexpr int Default = 0, UI = 5;
int NumberOf(std::string_view name);  // -1: there is no such layer
std::string_view NameOf(int number);  // empty: it has no name
}  // namespace Layers

// Some of the layers. In data by name: "Default, UI", or "-UI" for all but one, or "-" for all.
struct LayerMask {
    std::uint32_t bits = 0xFFFFFFFF;

    LayerMask() = default;
    constexpr LayerMask(std::uint32_t bits) : bits(bits) {}
    operator std::uint32_t() const { return bits; }

    void Fields(FieldVisitor& v) { v("bits", bits); }
    static bool FromText(std::string_view text, LayerMask& mask);
    std::string ToText() const;
};

// Which of the sorting layers, from the farthest to the nearest; a layer keeps its id when the list changes.
struct SortingLayer {
    int id = 0;

    static std::optional<SortingLayer> ByName(std::string_view name);
    std::string_view Name() const;  // empty: there is no such layer
    int Position() const;           // one that isn't listed counts as the first

    void Fields(FieldVisitor& v) { v("id", id); }
    static bool FromText(std::string_view text, SortingLayer& layer);
    std::string ToText() const { return std::string(Name()); }
    friend bool operator==(const SortingLayer&, const SortingLayer&) = default;
};

// Both lists, as a project names them. Without one, the layers that the program itself asks for.
struct LayerTable {
    struct Layer {
        std::string name;
        int number = 0;
        void Fields(FieldVisitor& v) {
            v("name", name);
            v("number", number);
        }
    };
    struct Sorting {
        std::string name;
        int id = 0;
        void Fields(FieldVisitor& v) {
            v("name", name);
            v("id", id);
        }
    };

    std::vector<Layer> layers;
    std::vector<Sorting> sortingLayers;

    void Fields(FieldVisitor& v) {
        v("layers", layers);
        v("sortingLayers", sortingLayers);
    }

    static const LayerTable& Current();
    // Throws when a number is no layer's, or a name or id stands twice.
    static void Use(LayerTable table);
};

}  // namespace Engine
