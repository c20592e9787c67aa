#pragma once

#include <string>

#include "engine/data/Fields.h"

namespace Tavrin::Vexil {

// A file that a table names, and where it is to be had.
struct Asset {
    std::string Hash;  // empty when only the place is known
    std::string URL;

    void Fields(Engine::FieldVisitor& v) {
        v("Hash", Hash);
        v("URL", URL);
    }
    friend bool operator==(const Asset&, const Asset&) = default;
};

}  // namespace Tavrin::Vexil
