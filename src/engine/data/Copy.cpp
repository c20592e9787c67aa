#include "engine/data/Copy.h"

#include <cstring>

#include "engine/core/Error.h"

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

class ReferenceFinder final : public FieldVisitor {
public:
    explicit ReferenceFinder(const std::function<void(void*, const ReferenceAccess&)>& found) : _found(found) {}

    void Visit(const Key&, void* member, const TypeRecord& type) override { Look(member, type); }

private:
    void Look(void* member, const TypeRecord& type) {
        switch (type.kind) {
            case FieldKind::Reference: _found(member, *type.reference); break;
            case FieldKind::Record: type.fields(member, *this); break;
            case FieldKind::List: {
                const TypeRecord& element = type.element();
                if (element.kind <= FieldKind::Enum) break;  // plain values hold no references
                for (std::size_t i = 0, size = type.list->size(member); i < size; ++i) {
                    Look(type.list->at(member, i), element);
                }
                break;
            }
            case FieldKind::Map: {
                struct Context {
                    ReferenceFinder* finder;
                    const TypeRecord* element;
                } context{this, &type.element()};
                type.map->each(member, &context, [](void* c, const void*, void* value) {
                    auto& context = *static_cast<Context*>(c);
                    context.finder->Look(value, *context.element);
                });
                break;
            }
            case FieldKind::Optional:
                if (void* value = type.optional(member, false)) Look(value, type.element());
                break;
            case FieldKind::Owned:
                if (void* node = type.owned->get(member)) type.owned->fields(node, *this);
                break;
            default: break;
        }
    }

    const std::function<void(void*, const ReferenceAccess&)>& _found;
};

}  // namespace

void CopyMembers(const FieldsFunction& from, const FieldsFunction& to) {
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

bool EqualMembers(const FieldsFunction& a, const FieldsFunction& b) { return EqualRecords(a, b); }

void EachReference(const FieldsFunction& fields,
                   const std::function<void(void* reference, const ReferenceAccess& access)>& visit) {
    ReferenceFinder finder(visit);
    fields(finder);
}

}  // namespace Engine
