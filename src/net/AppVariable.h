#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <tuple>

#include "engine/data/Fields.h"

namespace Tavrin::Ostrel {

// Named values that the build has left for the program, such as its own number. Their type is float, bool, std::int32_t
// or std::string.
class AppVariable {
public:
    // From the text of the resource that holds them. Throws when it can't be read.
    explicit AppVariable(std::string_view text);

    template <class T>
    bool Has(std::string_view name) const {
        return std::get<Dictionary<T>>(_values).contains(name);
    }
    // The first default that is asked for with a name becomes its value. Throws when the name stands for a value of
    // another type.
    template <class T>
    const T& Get(std::string_view name, T defaultValue);

    void Fields(Engine::FieldVisitor& v);

private:
    template <class T>
    using Dictionary = std::map<std::string, T, std::less<>>;

    bool IsKnown(std::string_view name) const;

    std::tuple<Dictionary<float>, Dictionary<bool>, Dictionary<std::int32_t>, Dictionary<std::string>> _values;
};

}  // namespace Tavrin::Ostrel
