#pragma once

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

// What the servers know of all purchases: how many were paid, and how many of these the game has credited; how many
// things it has given for them, and how many dewdrops there are beyond those that were paid for.
struct Books {
    int paid = 0, credited = 0, given = 0, beyond = 0;
    void Fields(Engine::FieldVisitor& v) {
        v("paid", paid);
        v("credited", credited);
        v("given", given);
        v("beyond", beyond);
    }
};

}  // namespace Tavrin::Omber
