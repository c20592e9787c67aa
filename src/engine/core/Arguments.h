#pragma once

#include <charconv>
#include <limits>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/FunctionRef.h"

namespace Engine {

// What a program can't make of its arguments.
class ArgumentError : public Exception {
public:
    using Exception::Exception;
};

// Somebody asks what a program can be told.
class UsageAsked : public Exception {
public:
    using Exception::Exception;
};

// What a program was started with, read word by word:
//     while (arguments.Next()) {
//         if (arguments.Word() == "--seed") seed = arguments.Number<int>();
//         ...
//         else arguments.Refuse();
//     }
class Arguments {
public:
    Arguments(int count, char** words) : _count(count), _words(words) {}

    bool Next() { return ++_at < _count; }
    std::string_view Word() const { return _words[_at]; }
    bool IsOption() const { return Word().starts_with('-'); }

    // What follows the word.
    std::string Value() {
        const std::string name(Word());
        if (!Next()) throw ArgumentError(name + " needs a value");
        return std::string(Word());
    }
    template <class T>
    T Number(T min = 0, T max = std::numeric_limits<T>::max()) {
        return ToNumber(Value(), min, max);
    }

    // Two numbers of pixels, as "1920x1080".
    std::pair<int, int> Size() {
        const std::string size = Value();
        const std::size_t cross = size.find('x');
        if (cross == std::string::npos) throw ArgumentError("a size is written as 1920x1080");
        constexpr int kMin = 16, kMax = 8192;
        return {ToNumber(std::string_view(size).substr(0, cross), kMin, kMax),
                ToNumber(std::string_view(size).substr(cross + 1), kMin, kMax)};
    }

    [[noreturn]] void Refuse() const {
        if (Word() == "--help" || Word() == "-h") throw UsageAsked(std::string(Word()));
        throw ArgumentError("\"" + std::string(Word()) + "\" isn't understood");
    }

    template <class T>
    static T ToNumber(std::string_view text, T min, T max) {
        T value{};
        const char* const end = text.data() + text.size();
        const bool isNumber = std::from_chars(text.data(), end, value) == std::from_chars_result{end, {}};
        if (isNumber && value >= min && value <= max) return value;
        throw ArgumentError("\"" + std::string(text) + "\" is no number that fits");
    }

private:
    int _count, _at = 0;
    char** _words;
};

// The whole of a main(): what goes wrong is said on stderr, with the usage and 2 for arguments, or else with 1. --help
// prints the usage.
int RunProgram(std::string_view name, std::string_view usage, FunctionRef<int()> run);

}  // namespace Engine
