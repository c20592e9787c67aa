/*
 * Turns addresses written in data into pointers to objects and members. An address is an object
 * path, a colon, a class name and member names with dots between them. FindMember finds the
 * object, then the component, and lets it describe its members to a Finder, one level for each
 * name. The pointers it gives lead into the living component and are good only as long as that is.
 */
#include "engine/scene/MemberAddress.h"

#include <utility>

namespace Engine {
namespace {

class Finder final : public FieldVisitor {
public:
    explicit Finder(std::string_view name) : _name(name) {}
    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        // The first member of that name wins; later ones don't replace it.
        if (!found && key.name == _name) found = {member, &type};
    }
    std::optional<std::pair<void*, const TypeRecord*>> found;

private:
    std::string_view _name;
};

std::string_view TakeName(std::string_view& path) {
    const auto end = path.find('.');
    const auto name = path.substr(0, end);
    // "color.a" gives "color" and leaves "a". The last name leaves an empty path, which ends the
    // walk in FindMember.
    path = end == std::string_view::npos ? std::string_view() : path.substr(end + 1);
    return name;
}

}  // namespace

SceneObject* ObjectAt(SceneObject& root, std::string_view path) { return path.empty() ? &root : root.FindChild(path); }

SceneObject* FindSwitch(SceneObject& root, std::string_view address) {
    constexpr std::string_view kActive = ":active";
    if (!address.ends_with(kActive)) return nullptr;
    address.remove_suffix(kActive.size());
    // "Frame/Glow:active" leads to Frame/Glow, and ":active" alone to the root itself.
    return ObjectAt(root, address);
}

std::optional<MemberPlace> FindMember(SceneObject& root, std::string_view address) {
    SceneObject* object = &root;
    // Without a colon the whole address is about the root.
    if (const auto colon = address.find(':'); colon != std::string_view::npos) {
        object = ObjectAt(root, address.substr(0, colon));
        address = address.substr(colon + 1);
    }
    if (!object) return std::nullopt;
    const std::string_view className = TakeName(address);
    for (Component* component : object->Components()) {
        // "Transform" fits whichever kind of transform the object has, also a RectTransform.
        const bool isPlace = component == &object->Transform() && className == "Transform";
        if (!isPlace && component->ClassName() != className) continue;
        Finder first(TakeName(address));
        component->Fields(first);
        auto found = first.found;
        while (found && !address.empty()) {
            // Names are left over, but only a record has members to go down into.
            if (found->second->kind != FieldKind::Record) return std::nullopt;
            Finder next(TakeName(address));
            found->second->fields(found->first, next);
            found = next.found;
        }
        // The first component of the class decides; a second one of the same class is not
        // searched.
        if (!found) return std::nullopt;
        return MemberPlace{component, found->first, found->second};
    }
    return std::nullopt;
}

}  // namespace Engine
