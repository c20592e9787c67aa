#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// A trail that effects ask for, and nothing draws.
class TrailRenderer : public Component {
public:
    bool emitting = true;
    int cleared = 0;  // how often

    void Fields(FieldVisitor& v) override { v("emitting", emitting); }
    void Clear() { ++cleared; }
};

}  // namespace Engine
