/*
 * The workings of scene objects and the parts of Component that need them: making, attaching,
 * moving in the tree, finding by path and calling by name. An object keeps its own links and
 * flags, while Scenes is asked to do what the whole scene must know of, such as beginning
 * components or refreshing what is active. Hence most changes come in two steps, first the own
 * state, then Scenes. An object that is outside a scene or being destroyed mostly takes the first
 * step alone.
 */
#include "engine/scene/SceneObject.h"

#include <charconv>

#include "engine/core/Log.h"
#include "engine/scene/CallAll.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// Counted up before use, so the first object gets 1.
std::int64_t lastId = 0;

Scenes& World() { return App::Current().Part<Scenes>(); }

// The argument as a method takes it: data and native code may give numbers and truth values as texts.
std::optional<MethodArgument> Fitting(const MethodArgument& argument, const MethodArgument& kind) {
    // A method whose kind is std::monostate takes what comes, unchanged.
    if (kind.index() == argument.index() || std::holds_alternative<std::monostate>(kind)) return argument;
    const std::string* text = std::get_if<std::string>(&argument);
    // Only texts are converted. An int for a method that takes a float doesn't fit.
    if (!text) return std::nullopt;
    if (std::holds_alternative<bool>(kind)) {
        if (*text == "true" || *text == "false") return *text == "true";
        return std::nullopt;
    }
    const auto read = [&](auto number) -> std::optional<MethodArgument> {
        const char* const end = text->data() + text->size();
        // The number must fill the whole text: "12" is read, while "12px" stops early and is
        // refused, as is a number out of range.
        if (std::from_chars(text->data(), end, number) != std::from_chars_result{end, {}}) return std::nullopt;
        return number;
    };
    // The value passed only picks the type to read.
    return std::holds_alternative<int>(kind) ? read(0) : read(0.0f);
}

}  // namespace

// ---- Component -----------------------------------------------------------------------------------------------------

Engine::Transform& Component::Transform() const { return _object->Transform(); }
const std::string& Component::Name() const { return _object->Name(); }
std::string_view Component::ClassName() const { return _class->name; }
Engine::Clock& Component::Clock() const { return App::Current().Clock(); }

void Component::SetEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    // Outside a scene only the wish is stored; nothing runs there that would have to be told.
    if (_object->_scene) World().RefreshEnabled(*this);
}

// ---- Classes -------------------------------------------------------------------------------------------------------

std::size_t ClassInfo::NextNumber() {
    static std::size_t next = 0;
    return next++;
}

const MethodEntry* ClassInfo::FindMethod(std::string_view method) const {
    for (const MethodEntry& entry : methods) {
        if (entry.name == method) return &entry;
    }
    return nullptr;
}

const ClassInfo* Registry::Find(std::string_view name) const {
    auto found = _classes.find(name);
    return found == _classes.end() ? nullptr : found->second;
}

// ---- SceneObject ---------------------------------------------------------------------------------------------------

SceneObject::SceneObject(std::string name, Space space) : _id(++lastId), _name(std::move(name)) {
    const ClassInfo& type = space == Space::Rect ? ClassOf<RectTransform>() : ClassOf<Engine::Transform>();
    // Done by hand and not through Attach, so that _transform is set from the start and is the
    // first of the components.
    _transform = static_cast<Engine::Transform*>(type.make());
    _transform->_object = this;
    _transform->_class = &type;
    if (space == Space::Rect) _rect = static_cast<RectTransform*>(_transform);
    _components.push_back(_transform);
}

SceneObject::~SceneObject() {
    // Only the components belong to the destructor; Scenes::Free goes through the children.
    for (Component* component : _components) delete component;
}

SceneObject* SceneObject::Create(std::string name, SceneObject* parent, Space space) {
    return World().Make(std::move(name), parent, space);
}

void SceneObject::SetLayerInChildren(int layer) {
    SetLayer(layer);
    for (SceneObject* child : _children) child->SetLayerInChildren(layer);
}

// Begins with the topmost object's own name, whereas FindChild takes a path that begins below the
// object it is called on.
std::string SceneObject::Path() const { return _parent ? _parent->Path() + "/" + _name : _name; }

void SceneObject::SetActive(bool active) {
    if (active == _activeSelf) return;
    _activeSelf = active;
    if (!_scene || !IsPresent()) return;
    World().Refresh(*this);
    Scenes::ChildrenChanged(_parent);
}

Component* SceneObject::AddComponent(std::string_view className) {
    const ClassInfo* type = World().Classes().Find(className);
    if (!type) {
        // An unknown class is logged and gives null, so callers have to check.
        Log::Error("no component class is called \"" + std::string(className) + "\" (asked for by " + Path() + ")");
        return nullptr;
    }
    return Attach(*type);
}

Component* SceneObject::Attach(const ClassInfo& type) {
    Component* component = type.make();
    component->_object = this;
    component->_class = &type;
    _components.push_back(component);
    // The union over all components, which lets Notify pass over an object where nobody listens.
    _callbacks |= type.callbacks;
    // On an object that is being destroyed the newcomer is absent at once and never begins; it is
    // freed with the object.
    if (!IsPresent()) {
        component->Vanish();
    } else if (_active) {
        World().Begin(*component);
    }
    return component;
}

void SceneObject::SetParent(SceneObject* parent, Placement placement) {
    // Moving an object below itself or one of its descendants would close a ring, and every walk
    // up or down the tree would run forever.
    if (!IsPresent() || parent == _parent || (parent && (parent == this || parent->IsBelow(this)))) return;
    if (parent && !parent->IsPresent()) return Destroy(this);
    // Taken before the move, since both depend on the old parent.
    const Matrix before = _transform->LocalToWorld();
    const Quaternion rotation = _transform->Rotation();
    World().Move(*this, parent);
    if (placement == Placement::KeepWorld) {
        // With a scale of 1 and the old rotation in place, the length of an axis in the world
        // shows what the new parents do to it. If it was 3 and is now 2, the own scale becomes
        // 1.5.
        _transform->SetLocalScale({1, 1, 1});
        _transform->SetRotation(rotation);
        // An axis that would point the other way now was mirrored.
        const auto scale = [&](const Vector3& axis) {
            const Vector3 was = before.Vector(axis), now = _transform->VectorToWorld(axis);
            // A parent that flattens the axis to nothing would make this a division by zero.
            const float length = was.Length() / (now == Vector3() ? 1 : now.Length());
            return Dot(was, now) < 0 ? -length : length;
        };
        // All three are measured before the scale is set, so each sees the scale of 1.
        _transform->SetLocalScale({scale({1, 0, 0}), scale({0, 1, 0}), scale({0, 0, 1})});
        _transform->SetPosition(before.AffinePoint({}));
    }
    // Only now, so that callbacks find the object at its final place.
    World().Refresh(*this);
}

int SceneObject::SiblingIndex() const {
    if (!_parent && !_scene) return 0;
    const auto& siblings = _parent ? _parent->_children : _scene->roots;
    return static_cast<int>(std::ranges::find(siblings, this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    if (!IsPresent() || (!_parent && !_scene)) return;
    auto& siblings = _parent ? _parent->_children : _scene->roots;
    const auto from = std::ranges::find(siblings, this);
    // Out of range means the nearest end: -1 is the first place, 99 the last. The object is among
    // its siblings, so there is at least one.
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from == to) return;
    ++World()._treeVersion;
    if (from < to) {
        // Turning the stretch between both places keeps the others in order: A in A B C D moved to
        // 2 gives B C A D. The other way, D moved to 1 gives A D B C.
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
    Scenes::ChildrenChanged(_parent);
}

bool SceneObject::IsBelow(const SceneObject* ancestor) const {
    for (const SceneObject* object = _parent; object; object = object->_parent) {
        if (object == ancestor) return true;
    }
    return false;
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    const auto end = path.find('/');
    const auto find = [&](std::string_view name, int number) -> SceneObject* {
        for (SceneObject* child : _children) {
            // Only children of that name count down. For "Row#2" the first Row brings the number
            // to 1 and is passed over, the second brings it to 0 and is taken. Later ones are
            // tried too when the rest of the path isn't found below it.
            if (child->_name != name || --number > 0) continue;
            SceneObject* const found = end == std::string_view::npos ? child : child->FindChild(path.substr(end + 1));
            if (found) return found;
        }
        return nullptr;
    };
    const std::string_view name = path.substr(0, end);
    // The name as it stands goes first, so a child really called "Row#2" is preferred to the
    // second Row.
    if (SceneObject* const found = find(name, 1)) return found;
    const auto mark = name.rfind('#');
    if (mark == std::string_view::npos) return nullptr;
    int number = 0;
    const char* const last = name.data() + name.size();
    const bool isNumber = std::from_chars(name.data() + mark + 1, last, number) == std::from_chars_result{last, {}};
    // All behind the mark must be a number from 1 up: "Row#0" and "Row#2b" find nothing.
    return isNumber && number > 0 ? find(name.substr(0, mark), number) : nullptr;
}

void SceneObject::KeepAcrossScenes() { World().Keep(*this); }

bool SceneObject::Call(std::string_view method, const MethodArgument& argument) {
    // By index, as the method may add components. The first component that has the method is the
    // only one asked, even if the argument doesn't fit it.
    for (std::size_t i = 0; i < _components.size(); ++i) {
        const MethodEntry* entry = _components[i]->Class().FindMethod(method);
        if (!entry) continue;
        const std::optional<MethodArgument> fitting = Fitting(argument, entry->kind);
        if (!fitting) {
            Log::Error("\"" + std::string(method) + "\" on " + Path() + " was given an argument of another kind");
            return false;
        }
        try {
            entry->call(*_components[i], *fitting);
        } catch (...) {
            Log::CurrentException("\"" + std::string(method) + "\" on " + Path() + " ended with an exception");
        }
        // Says that the method was found and called, also when it ended with an exception.
        return true;
    }
    Log::Error("nothing on " + Path() + " has a method \"" + std::string(method) + "\"");
    return false;
}

void SceneObject::Notify(std::uint16_t callback, void (Component::*function)()) {
    if (!(_callbacks & callback)) return;
    CallEach(*this, "a callback", [&](Component& component) {
        // The object's mask is a union, so each component's class is asked again. Those still
        // without OnCreate, or destroyed by an earlier callback in this round, are left out.
        if (!(component._class->callbacks & callback) || !component._created || !component.IsPresent()) return;
        (component.*function)();
    });
}

}  // namespace Engine
