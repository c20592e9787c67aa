#include "engine/data/Copy.h"

#include <cstring>
#include <ranges>
#include <unordered_map>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/FunctionRef.h"

namespace Engine {
namespace {

struct Member {
    void* address;
    const TypeRecord* type;
    const char* name;
};

class Collector final : public FieldVisitor {
public:
    explicit Collector(std::vector<Member>& members) : _members(members) {}
    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        _members.push_back({member, &type, key.name});
    }

private:
    std::vector<Member>& _members;
};

bool Equal(void* a, void* b, const TypeRecord& type);

bool EqualRecords(const FieldsFunction& a, const FieldsFunction& b) {
    std::vector<Member> left, right;
    Collector collectLeft(left), collectRight(right);
    a(collectLeft);
    b(collectRight);
    if (left.size() != right.size()) return false;
    for (std::size_t i = 0; i < left.size(); ++i) {
        if (left[i].type != right[i].type || !Equal(left[i].address, right[i].address, *left[i].type)) return false;
    }
    return true;
}

bool EqualMaps(void* a, void* b, const TypeRecord& type) {
    struct Context {
        void* other;
        const TypeRecord* type;
        bool equal;
    } context{b, &type, type.map->size(a) == type.map->size(b)};
    if (!context.equal) return false;
    type.map->each(a, &context, [](void* c, const void* key, void* value) {
        auto& context = *static_cast<Context*>(c);
        if (!context.equal) return;
        struct Search {
            const void* key;
            const TypeRecord* type;
            void* found;
        } search{key, context.type, nullptr};
        // Without adding anything: the other map is only read.
        context.type->map->each(context.other, &search, [](void* s, const void* otherKey, void* otherValue) {
            auto& search = *static_cast<Search*>(s);
            if (!search.found &&
                Equal(const_cast<void*>(search.key), const_cast<void*>(otherKey), search.type->key())) {
                search.found = otherValue;
            }
        });
        context.equal = search.found && Equal(value, search.found, context.type->element());
    });
    return context.equal;
}

bool Equal(void* a, void* b, const TypeRecord& type) {
    switch (type.kind) {
        case FieldKind::Bool:
        case FieldKind::Integer:
        case FieldKind::Enum: return std::memcmp(a, b, type.size) == 0;
        case FieldKind::Float:
            return type.size == 4 ? *static_cast<float*>(a) == *static_cast<float*>(b)
                                  : *static_cast<double*>(a) == *static_cast<double*>(b);
        case FieldKind::Text: return *static_cast<std::string*>(a) == *static_cast<std::string*>(b);
        case FieldKind::Record:
            return EqualRecords([&](FieldVisitor& v) { type.fields(a, v); },
                                [&](FieldVisitor& v) { type.fields(b, v); });
        case FieldKind::List: {
            const std::size_t size = type.list->size(a);
            if (size != type.list->size(b)) return false;
            for (std::size_t i = 0; i < size; ++i) {
                if (!Equal(type.list->at(a, i), type.list->at(b, i), type.element())) return false;
            }
            return true;
        }
        case FieldKind::Map: return EqualMaps(a, b, type);
        case FieldKind::Optional: {
            void *left = type.optional(a, false), *right = type.optional(b, false);
            return left && right ? Equal(left, right, type.element()) : left == right;
        }
        case FieldKind::Owned: {
            void *left = type.owned->get(a), *right = type.owned->get(b);
            if (!left || !right || left == right) return left == right;
            return type.owned->typeOf(left) == type.owned->typeOf(right) &&
                   EqualRecords([&](FieldVisitor& v) { type.owned->fields(left, v); },
                                [&](FieldVisitor& v) { type.owned->fields(right, v); });
        }
        case FieldKind::Reference: return type.reference->get(a) == type.reference->get(b);
        case FieldKind::Asset: return type.asset->get(a) == type.asset->get(b);
    }
    return false;
}

// Shows all references and owned nodes among some members, however deep they lie; a node before what is in it.
class DeepVisitor final : public FieldVisitor {
public:
    using Found = FunctionRef<void(void* member, const TypeRecord& type)>;

    static void Visit(const FieldsFunction& fields, Found found) {
        DeepVisitor visitor(found);
        fields(visitor);
    }

    void Visit(const Key&, void* member, const TypeRecord& type) override { Look(member, type); }

private:
    explicit DeepVisitor(Found found) : _found(found) {}

    void Look(void* member, const TypeRecord& type) {
        switch (type.kind) {
            case FieldKind::Reference: _found(member, type); break;
            case FieldKind::Record: type.fields(member, *this); break;
            case FieldKind::List: {
                const TypeRecord& element = type.element();
                if (element.kind <= FieldKind::Enum) break;  // plain values hold nothing
                for (std::size_t i = 0, size = type.list->size(member); i < size; ++i) {
                    Look(type.list->at(member, i), element);
                }
                break;
            }
            case FieldKind::Map: {
                struct Context {
                    DeepVisitor* visitor;
                    const TypeRecord* element;
                } context{this, &type.element()};
                type.map->each(member, &context, [](void* c, const void*, void* value) {
                    auto& context = *static_cast<Context*>(c);
                    context.visitor->Look(value, *context.element);
                });
                break;
            }
            case FieldKind::Optional:
                if (void* value = type.optional(member, false)) Look(value, type.element());
                break;
            case FieldKind::Owned:
                if (!type.owned->get(member)) break;
                _found(member, type);
                type.owned->fields(type.owned->get(member), *this);
                break;
            default: break;
        }
    }

    Found _found;
};

void AssignMembers(const FieldsFunction& from, const FieldsFunction& to) {
    std::vector<Member> members;
    Collector collect(members);
    from(collect);
    const std::size_t count = members.size();
    to(collect);
    if (members.size() != 2 * count) throw Exception("Fields() named different members for two objects of one class");
    for (std::size_t i = 0; i < count; ++i) {
        const Member &source = members[i], &target = members[count + i];
        if (!source.type->assign) {
            throw Exception(std::string("member ") + source.name +
                            " can't be copied: it is the only owner of its value");
        }
        source.type->assign(target.address, source.address);
    }
}

// Gives the holder of a node one of its own, with the same class and members.
void Renew(void* holder, const TypeRecord& type) {
    const OwnedAccess& owned = *type.owned;
    void* const node = owned.get(holder);  // which its source goes on holding
    const KindTable* const kinds = owned.kinds();
    const KindRow* const kind = kinds ? kinds->ByType(owned.typeOf(node)) : nullptr;
    if (!kind && owned.typeOf(node) != *owned.type) {
        throw Exception("a node can't be copied: its class is in no table of " + std::string(type.name));
    }
    void* const copy = owned.make(holder, kind);
    AssignMembers([&](FieldVisitor& v) { owned.fields(node, v); }, [&](FieldVisitor& v) { owned.fields(copy, v); });
}

}  // namespace

void CopyMembers(const FieldsFunction& from, const FieldsFunction& to) {
    AssignMembers(from, to);
    // Shared pointers lead both to the same nodes now. What the source shares within itself, so does the copy.
    struct Holder {
        void* address = nullptr;
        const TypeRecord* type = nullptr;
    };
    std::unordered_map<const void*, Holder> copies;  // by the source's nodes
    std::vector<std::pair<void*, const TypeRecord*>> made;
    bool found = false;
    DeepVisitor::Visit(to, [&](void* holder, const TypeRecord& type) {
        if (type.kind != FieldKind::Owned) return;
        if (!std::exchange(found, true)) {
            DeepVisitor::Visit(from, [&](void* source, const TypeRecord& type) {
                if (type.kind == FieldKind::Owned) copies[type.owned->get(source)];
            });
        }
        const auto entry = copies.find(type.owned->get(holder));
        if (entry == copies.end()) return;
        Holder& copy = entry->second;
        if (copy.type == &type) {
            type.assign(holder, copy.address);
        } else {
            copy = {holder, &type};
            Renew(holder, type);
            made.emplace_back(type.owned->get(holder), &type.element());
        }
    });
    // As after reading: from the inside out.
    for (const auto& [node, type] : std::views::reverse(made)) {
        if (type->restored) type->restored(node);
    }
}

bool EqualMembers(const FieldsFunction& a, const FieldsFunction& b) { return EqualRecords(a, b); }

void EachReference(const FieldsFunction& fields,
                   const std::function<void(void* reference, const ReferenceAccess& access)>& visit) {
    DeepVisitor::Visit(fields, [&](void* member, const TypeRecord& type) {
        if (type.kind == FieldKind::Reference) visit(member, *type.reference);
    });
}

}  // namespace Engine
