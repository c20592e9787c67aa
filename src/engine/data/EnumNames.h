#pragma once

#include "engine/data/Fields.h"

// Defines the table of an enumeration, whose numbers and names are those of its values:
//
//     enum class FitMode { Off, Minimum, Preferred };
//     const EnumTable& NamesOf(FitMode);                    // in the header
//     ENUM_NAMES(FitMode, Name, Off, Minimum, Preferred)    // in the .cpp
//
// The second word is one of EnumForm. A value that is left out is stored as its number.
#define ENUM_NAMES(Enum, form, ...)                                                                                  \
    const ::Engine::EnumTable& NamesOf(Enum) {                                                                       \
        using enum Enum;                                                                                             \
        static constexpr auto rows = ::Engine::EnumRows({__VA_ARGS__}, #__VA_ARGS__);                                \
        static constexpr ::Engine::EnumTable table{::Engine::ShortTypeName<Enum>(), ::Engine::EnumForm::form, rows}; \
        return table;                                                                                                \
    }

namespace Engine {

// The values with their names, which stand in one text: "Off, Minimum, Preferred".
template <class E, std::size_t N>
consteval std::array<EnumName, N> EnumRows(const E (&values)[N], std::string_view names) {
    std::array<EnumName, N> rows{};
    for (std::size_t i = 0; i < N; ++i) {
        const std::size_t end = names.find_first_of(", ");
        rows[i] = {static_cast<std::int64_t>(values[i]), names.substr(0, end)};
        names.remove_prefix(std::min(names.find_first_not_of(", ", end), names.size()));
    }
    return rows;
}

}  // namespace Engine
