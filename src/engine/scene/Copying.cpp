// Copies of objects with all that lies below them, and the templates that they are made from.

#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/data/Copy.h"
#include "engine/scene/CallAll.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Transform.h"

namespace Engine {

SceneObject* Scenes::BuildTemplate(const std::function<SceneObject*()>& build) {
    // While this is above zero, a copy without a parent joins no scene. A count rather than a
    // flag, so that builds can nest.
    ++_templating;
    // Counts down also when build throws; otherwise later copies would stay out of the scenes.
    struct Restore {
        Scenes& scenes;
        ~Restore() { --scenes._templating; }
    } restore{*this};
    return build();
}

void Scenes::FreeTemplate(SceneObject* root) {
    // Freed on the spot, past the list of the dying, so no farewell callbacks run.
    if (root) Free(root);
}

// Builds the bare tree and notes each twin; members are filled in by Copy. That has to wait until
// the whole tree stands, as a reference may point to an object further on.
SceneObject* Scenes::CopyTree(const SceneObject& source, SceneObject* parent, CopyTable& table) {
    auto* copy = new SceneObject(source._name, source._rect ? Space::Rect : Space::World);
    copy->_tag = source._tag;
    copy->_layer = source._layer;
    copy->_activeSelf = source._activeSelf;
    copy->_parent = parent;
    if (parent) parent->_children.push_back(copy);
    table.twins[&source] = copy;
    for (Component* component : source._components) {
        // The constructor has already made the transform, so that one is paired up and not
        // attached a second time.
        Component* twin = component == source._transform ? copy->_transform : copy->Attach(component->Class());
        twin->_enabled = component->_enabled;
        table.twins[component] = twin;
        table.components.emplace_back(component, twin);
    }
    for (const SceneObject* child : source._children) CopyTree(*child, copy, table);
    return copy;
}

SceneObject* Instantiate(const SceneObject* source, const CopyOptions& options) {
    if (!source) throw Exception("there is nothing to copy");
    Scenes::CopyTable table;
    return App::Current().Part<Scenes>().Copy(*source, options, table);
}

Component* InstantiateObjectOf(const Component* source, const CopyOptions& options) {
    if (!source) throw Exception("there is nothing to copy");
    Scenes::CopyTable table;
    // A component is copied with its whole object and all below it; the table then tells which of
    // the new components is its twin.
    App::Current().Part<Scenes>().Copy(source->Object(), options, table);
    return static_cast<Component*>(table.twins.at(source));
}

SceneObject* Scenes::Copy(const SceneObject& source, const CopyOptions& options, CopyTable& table) {
    SceneObject* copy = CopyTree(source, nullptr, table);
    if (options.inactive) copy->_activeSelf = false;

    for (auto [from, to] : table.components) {
        const FieldsFunction fields = [twin = to](FieldVisitor& v) { twin->Fields(v); };
        CopyMembers([original = from](FieldVisitor& v) { original->Fields(v); }, fields);
        // The copied members still refer to the source tree. Those with a twin are turned to it,
        // so a panel that refers to its own label gets the copied label; references to things
        // outside the tree stay as they are.
        EachReference(fields, [&](void* reference, const ReferenceAccess& access) {
            const auto twin = table.twins.find(access.get(reference));
            if (twin != table.twins.end()) access.set(reference, twin->second);
        });
    }

    // Attached first, so that places and sizes are right in the callbacks.
    SceneObject* const parent = options.parent;
    copy->_parent = parent;
    // The parent's scene comes first, even while a template is built; only a copy without parent
    // depends on the count.
    Scene* const scene = parent ? parent->_scene : _templating ? nullptr : _active;
    if (parent || scene) (parent ? parent->_children : scene->roots).push_back(copy);
    SetScene(*copy, scene);
    for (auto [from, to] : table.components) {
        // The members were written directly, so the transforms are told before anything below asks
        // for places in the world.
        if (to == to->_object->_transform) to->OnFieldsChanged();
    }
    // A position given alone also resets the rotation to Quaternion() instead of keeping the
    // source's.
    if (options.rotation || options.position) copy->_transform->SetRotation(options.rotation.value_or(Quaternion()));
    if (options.position) copy->_transform->SetPosition(*options.position);
    // Under a parent that is being destroyed the copy goes too, before OnRestored. The pointer
    // stays good until the burial at the end of the frame.
    if (parent && !parent->IsPresent()) {
        Destroy(copy);
        return copy;
    }
    if (scene) {
        for (auto [from, to] : table.components) Guarded(*to, "OnRestored", [&] { to->OnRestored(); });
    }
    Refresh(*copy);
    ChildrenChanged(parent);
    return copy;
}

}  // namespace Engine
