#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace StandIn {

// What the servers do wrong on purpose, so that one sees how a client takes it. Written PATH=KIND[:TIMES], where a path
// that ends with "/" stands for all below it, and without a number it never ends. KIND is one of
//     late      the answer takes two seconds more
//     broken    the answer's body is cut in the middle
//     lying     the answer's texts and numbers are others
//     empty     the answer says nothing
//     silent    nothing is done, and the answer never comes
//     lost      all is done, but the answer never comes
//     CODE      an error with this code; CLIENT_UPGRADE_REQUIRED and UNDER_MAINTENANCE come as such
class Faults {
public:
    // Throws for what isn't written so.
    explicit Faults(const std::vector<std::string>& written);

    // The kind that this request gets, or an empty text. It is one time less from now on.
    std::string Next(std::string_view path);

private:
    struct Fault {
        std::string path, kind;
        int times;  // -1: for ever
    };
    std::mutex _lock;
    std::vector<Fault> _faults;
};

}  // namespace StandIn
