#pragma once

#include <map>
#include <string>

#include "engine/scene/Component.h"

namespace Engine {

// Effects that scenes ask for and nothing draws.

class TrailRenderer : public Component {
public:
    bool emitting = true;
    int cleared = 0;  // how often

    void Fields(FieldVisitor& v) override { v("emitting", emitting); }
    void Clear() { ++cleared; }
};

// On a camera's object.
class ColorGrading : public Component {
public:
    std::map<std::string, float> settings;

    void Fields(FieldVisitor& v) override { v("settings", settings); }
};

}  // namespace Engine
