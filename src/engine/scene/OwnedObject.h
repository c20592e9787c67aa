#pragma once

#include <utility>

#include "engine/scene/SceneObject.h"

namespace Engine {

// A scene object that goes with its owner, unless it has gone before. A local of the routine that shows it:
//     const OwnedObject page(Instantiate(source));
//     co_yield page->Get<Film>()->Play();
class OwnedObject {
public:
    explicit OwnedObject(Ref<SceneObject> object) : _object(std::move(object)) {}
    OwnedObject(const OwnedObject&) = delete;
    OwnedObject& operator=(const OwnedObject&) = delete;
    ~OwnedObject() {
        if (_object) Destroy(_object.Get());
    }

    SceneObject* operator->() const { return _object.operator->(); }
    SceneObject& operator*() const { return *_object; }
    explicit operator bool() const { return static_cast<bool>(_object); }
    // Somebody else's from now on.
    Ref<SceneObject> Release() { return std::exchange(_object, {}); }

private:
    Ref<SceneObject> _object;
};

}  // namespace Engine
