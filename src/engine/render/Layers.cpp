/*
 * Keeps one table of layers for the whole program and translates between names, numbers and the
 * texts used in data. Use checks a new table and then replaces the old one as a whole. Names
 * handed out as string_view point into the current table, so they must not be kept beyond the next
 * call of Use.
 */
#include "engine/render/Layers.h"

#include <algorithm>
#include <set>

#include "engine/core/Error.h"

namespace Engine {
namespace {

// Made on the first call, so it can be asked even while other static objects are being set up.
LayerTable& Table() {
    static LayerTable table{{{"Default", Layers::Default},
                             {"UI", Layers::UI},
                             {"Highlighted", 8},
                             {"GamePlayCharacter", 9},
                             {"IgnoreRendering", 10},
                             {"SceneObject", 11}},
                            {{"Default", 0}, {"InFrontOfCharacters", 1}}};
    return table;
}

}  // namespace

const LayerTable& LayerTable::Current() { return Table(); }

void LayerTable::Use(LayerTable table) {
    std::set<std::string_view> names;
    std::set<int> numbers;
    for (const Layer& layer : table.layers) {
        if (layer.number < 0 || layer.number > 31) {
            throw Exception("layer \"" + layer.name + "\" has the number " + std::to_string(layer.number) +
                            ", which is not between 0 and 31");
        }
        if (!names.insert(layer.name).second || !numbers.insert(layer.number).second) {
            throw Exception("layer \"" + layer.name + "\" or its number stands twice");
        }
    }
    // The two lists are checked apart, as both may use the same name or number: "Default" and 0
    // stand in each of those above.
    names.clear();
    numbers.clear();
    for (const Sorting& layer : table.sortingLayers) {
        if (!names.insert(layer.name).second || !numbers.insert(layer.id).second) {
            throw Exception("sorting layer \"" + layer.name + "\" or its id stands twice");
        }
    }
    // Reached only when all checks have passed; after an exception the old table still holds.
    Table() = std::move(table);
}

int Layers::NumberOf(std::string_view name) {
    const auto found = std::ranges::find(Table().layers, name, &LayerTable::Layer::name);
    return found == Table().layers.end() ? -1 : found->number;
}

std::string_view Layers::NameOf(int number) {
    const auto found = std::ranges::find(Table().layers, number, &LayerTable::Layer::number);
    return found == Table().layers.end() ? std::string_view() : found->name;
}

bool LayerMask::FromText(std::string_view text, LayerMask& mask) {
    // A text that begins with a minus starts from all layers, any other from none: "Default, UI"
    // gives 1 | 32 = 33, "-UI" gives 0xFFFFFFDF, and an empty text gives 0.
    std::uint32_t bits = text.starts_with('-') ? 0xFFFFFFFF : 0;
    while (!text.empty()) {
        std::string_view name = text.substr(0, text.find(','));
        // No comma follows the last name, hence the min.
        text.remove_prefix(std::min(text.size(), name.size() + 1));
        while (text.starts_with(' ')) text.remove_prefix(1);
        const bool without = name.starts_with('-');
        if (without) name.remove_prefix(1);
        if (without && name.empty()) continue;
        const int number = Layers::NumberOf(name);
        // The mask is written only at the end, so an unknown name leaves it as it was.
        if (number < 0) return false;
        const std::uint32_t bit = 1u << number;
        bits = without ? bits & ~bit : bits | bit;
    }
    mask.bits = bits;
    return true;
}

std::string LayerMask::ToText() const {
    // Of two ways to say it, the one that also holds for layers without a name, as the last one usually is.
    const bool without = bits >> 31;
    std::string text;
    for (const LayerTable::Layer& layer : Table().layers) {
        // Leaves out the layers that already agree with the start that FromText will choose, all
        // or none.
        if ((bits >> layer.number & 1) == without) continue;
        text += (text.empty() ? "" : ", ") + std::string(without ? "-" : "") + layer.name;
    }
    // With no layer to leave out the text would be empty, which FromText reads as none.
    return without && text.empty() ? "-" : text;
}

std::optional<SortingLayer> SortingLayer::ByName(std::string_view name) {
    const auto found = std::ranges::find(Table().sortingLayers, name, &LayerTable::Sorting::name);
    if (found == Table().sortingLayers.end()) return std::nullopt;
    return SortingLayer{found->id};
}

std::string_view SortingLayer::Name() const {
    const auto found = std::ranges::find(Table().sortingLayers, id, &LayerTable::Sorting::id);
    return found == Table().sortingLayers.end() ? std::string_view() : found->name;
}

// Counts places in the list, not ids: if ids 7 and 0 are listed in this order, id 0 has position
// 1.
int SortingLayer::Position() const {
    const auto& layers = Table().sortingLayers;
    const auto found = std::ranges::find(layers, id, &LayerTable::Sorting::id);
    return found == layers.end() ? 0 : static_cast<int>(found - layers.begin());
}

bool SortingLayer::FromText(std::string_view text, SortingLayer& layer) {
    const auto found = ByName(text);
    if (found) layer = *found;
    return found.has_value();
}

}  // namespace Engine
