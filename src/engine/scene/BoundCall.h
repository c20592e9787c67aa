#pragma once

#include <string>
#include <vector>

#include "engine/core/Referable.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A call that data binds to an event, by a name that the class lists in Methods():
//     "onClick": [{"on": "@/", "call": "OnPick", "arg": "zh_TW"}]
struct BoundCall {
    Ref<SceneObject> on;
    std::string call;
    std::string argument;  // a text, or the text of the number or truth value that the method takes

    void Fields(FieldVisitor& v);
    // What can't be called is logged.
    void Invoke() const;
};

inline void InvokeAll(const std::vector<BoundCall>& calls) {
    // By value: a call may destroy the component that holds the list.
    for (const BoundCall& call : std::vector(calls)) call.Invoke();
}

}  // namespace Engine
