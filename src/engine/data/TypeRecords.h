#pragma once

// The type records of everything that members are made of. Included by Fields.h.

#include "engine/core/TypeName.h"
#include "engine/data/Fields.h"

namespace Engine {

template <class T>
constexpr auto Assigner() -> void (*)(void*, const void*) {
    if constexpr (std::is_copy_assignable_v<T>) {
        return [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    } else {
        return nullptr;
    }
}

template <>
struct TypeRecordOf<bool> {
    static const TypeRecord& Record() {
        static constexpr TypeRecord record{
            .kind = FieldKind::Bool, .name = "bool", .size = 1, .assign = Assigner<bool>()};
        return record;
    }
};

template <class T>
    requires std::is_arithmetic_v<T>
struct TypeRecordOf<T> {
    static const TypeRecord& Record() {
        static constexpr TypeRecord record{.kind = std::is_floating_point_v<T> ? FieldKind::Float : FieldKind::Integer,
                                           .name = std::is_floating_point_v<T> ? "number" : "whole number",
                                           .size = sizeof(T),
                                           .isSigned = std::is_signed_v<T>,
                                           .assign = Assigner<T>()};
        return record;
    }
};

template <class T>
    requires std::is_enum_v<T>
struct TypeRecordOf<T> {
    static const EnumTable* Names() {
        if constexpr (NamedEnum<T>) {
            return &NamesOf(T{});
        } else {
            return nullptr;
        }
    }
    static const TypeRecord& Record() {
        static constexpr TypeRecord record{.kind = FieldKind::Enum,
                                           .name = ShortTypeName<T>(),
                                           .size = sizeof(T),
                                           .isSigned = std::is_signed_v<std::underlying_type_t<T>>,
                                           .assign = Assigner<T>(),
                                           .names = Names};
        return record;
    }
};

template <>
struct TypeRecordOf<std::string> {
    static const TypeRecord& Record() {
        static constexpr TypeRecord record{.kind = FieldKind::Text, .name = "text", .assign = Assigner<std::string>()};
        return record;
    }
};

// A class with Fields(). It may declare besides: `static constexpr RecordForm kForm`, `void OnRestored()`, the pair
// `static bool FromText(std::string_view, T&)`, `std::string ToText() const`, and `void OnBlank()`, which takes back
// what a constructor sets where a stored message that leaves it out means nothing.
template <class T>
    requires Described<T>
struct TypeRecordOf<T> {
    static constexpr TypeRecord Make() {
        TypeRecord record{
            .kind = FieldKind::Record, .name = ShortTypeName<T>(), .size = sizeof(T), .assign = Assigner<T>()};
        record.fields = [](void* object, FieldVisitor& visitor) { static_cast<T*>(object)->Fields(visitor); };
        if constexpr (requires { T::kForm; }) record.form = T::kForm;
        if constexpr (requires(T& object) { object.OnRestored(); }) {
            record.restored = [](void* object) { static_cast<T*>(object)->OnRestored(); };
        }
        if constexpr (requires(T& object) { object.OnBlank(); }) {
            record.blank = [](void* object) { static_cast<T*>(object)->OnBlank(); };
        }
        if constexpr (requires(T& object) { T::FromText(std::string_view(), object); }) {
            record.fromText = [](void* object, std::string_view text) {
                return T::FromText(text, *static_cast<T*>(object));
            };
            record.toText = [](const void* object) { return static_cast<const T*>(object)->ToText(); };
        }
        return record;
    }
    static const TypeRecord& Record() {
        static constexpr TypeRecord record = Make();
        return record;
    }
};

template <class T>
struct TypeRecordOf<std::vector<T>> {
    using List = std::vector<T>;
    static const TypeRecord& Record() {
        static constexpr ListAccess access{
            .size = [](const void* list) { return static_cast<const List*>(list)->size(); },
            .at = [](void* list, std::size_t index) -> void* { return &(*static_cast<List*>(list))[index]; },
            .clear = [](void* list) { static_cast<List*>(list)->clear(); },
            .append = [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); },
            .fixedSize = 0,
            .reserve = [](void* list, std::size_t size) { static_cast<List*>(list)->reserve(size); }};
        static constexpr TypeRecord record{
            .kind = FieldKind::List, .name = "list", .assign = Assigner<List>(), .element = TypeOf<T>, .list = &access};
        return record;
    }
};

template <class T, std::size_t N>
struct TypeRecordOf<std::array<T, N>> {
    using List = std::array<T, N>;
    static const TypeRecord& Record() {
        static constexpr ListAccess access{
            .size = [](const void*) { return N; },
            .at = [](void* list, std::size_t index) -> void* { return &(*static_cast<List*>(list))[index]; },
            .clear = [](void* list) { *static_cast<List*>(list) = List{}; },
            .append = [](void*) -> void* { return nullptr; },
            .fixedSize = N,
            .reserve = nullptr};
        static constexpr TypeRecord record{
            .kind = FieldKind::List, .name = "list", .assign = Assigner<List>(), .element = TypeOf<T>, .list = &access};
        return record;
    }
};

// Maps of the standard library, and OrderedMap.
template <class M>
    requires requires(M& map, const typename M::key_type& key) {
        typename M::mapped_type;
        map.try_emplace(key);
        map.clear();
    }
struct TypeRecordOf<M> {
    using K = typename M::key_type;
    static const TypeRecord& Record() {
        static constexpr MapAccess access{
            .size = [](const void* map) -> std::size_t { return static_cast<const M*>(map)->size(); },
            .clear = [](void* map) { static_cast<M*>(map)->clear(); },
            .place = [](void* map, const void* key, bool& added) -> void* {
                auto [position, isNew] = static_cast<M*>(map)->try_emplace(*static_cast<const K*>(key));
                added = isNew;
                return &position->second;
            },
            .each =
                [](void* map, void* context, void (*visit)(void*, const void*, void*)) {
                    for (auto&& [key, value] : *static_cast<M*>(map)) visit(context, &key, &value);
                },
            .makeKey = []() -> void* { return new K(); },
            .dropKey = [](void* key) { delete static_cast<K*>(key); }};
        static constexpr TypeRecord record{.kind = FieldKind::Map,
                                           .name = "map",
                                           .assign = Assigner<M>(),
                                           .element = TypeOf<typename M::mapped_type>,
                                           .key = TypeOf<K>,
                                           .map = &access};
        return record;
    }
};

template <class T>
struct TypeRecordOf<std::optional<T>> {
    static const TypeRecord& Record() {
        static constexpr TypeRecord record{
            .kind = FieldKind::Optional,
            .name = "optional",
            .assign = Assigner<std::optional<T>>(),
            .element = TypeOf<T>,
            .optional = [](void* holder, bool make) -> void* {
                auto& value = *static_cast<std::optional<T>*>(holder);
                if (!value && make) value.emplace();
                return value ? &*value : nullptr;
            },
            .empty = [](void* holder) { static_cast<std::optional<T>*>(holder)->reset(); }};
        return record;
    }
};

// ---- Owned nodes: Box, unique_ptr, shared_ptr ----------------------------------------------------------------------

// Fits a parameter of exactly this type: the table of a base class is no table of its own.
template <class I>
struct NoObjectOf {
    template <class Pointer>
        requires std::same_as<Pointer, const I*>
    operator Pointer() const {
        return nullptr;
    }
};

template <class I>
const KindTable* KindsOrNone() {
    if constexpr (requires { KindsOf(NoObjectOf<std::remove_const_t<I>>()); }) {
        return &KindsOf(NoObjectOf<std::remove_const_t<I>>());
    } else {
        return nullptr;
    }
}

template <class I>
const std::type_info& TypeOfNode(const void* node) {
    return typeid(*static_cast<const I*>(node));
}

template <class I>
void VisitNode(void* node, FieldVisitor& visitor) {
    static_cast<I*>(node)->Fields(visitor);
}

template <class Pointer, class I>
struct OwnedPointerRecord {
    static const TypeRecord& Record() {
        static constexpr OwnedAccess access{
            .type = &typeid(I),
            .isAbstract = !std::is_default_constructible_v<I>,
            .get = [](const void* holder) -> void* {
                return const_cast<std::remove_const_t<I>*>(static_cast<const Pointer*>(holder)->get());
            },
            .reset = [](void* holder) { static_cast<Pointer*>(holder)->reset(); },
            .make = [](void* holder, const KindRow* kind) -> void* {
                std::remove_const_t<I>* node = nullptr;
                if (kind) {
                    node = static_cast<std::remove_const_t<I>*>(kind->make());
                } else if constexpr (std::is_default_constructible_v<I>) {
                    node = new std::remove_const_t<I>();
                }
                static_cast<Pointer*>(holder)->reset(node);
                return node;
            },
            .kinds = KindsOrNone<I>,
            .typeOf = TypeOfNode<I>,
            .fields = VisitNode<std::remove_const_t<I>>};
        static constexpr TypeRecord record{.kind = FieldKind::Owned,
                                           .name = ShortTypeName<I>(),
                                           .assign = Assigner<Pointer>(),
                                           .element = TypeOf<I>,
                                           .owned = &access};
        return record;
    }
};

template <class I>
struct TypeRecordOf<std::unique_ptr<I>> : OwnedPointerRecord<std::unique_ptr<I>, I> {};
template <class I>
struct TypeRecordOf<std::shared_ptr<I>> : OwnedPointerRecord<std::shared_ptr<I>, I> {};

template <class I>
struct TypeRecordOf<Box<I>> {
    static const TypeRecord& Record() {
        static constexpr OwnedAccess access{
            .type = &typeid(I),
            .isAbstract = !std::is_default_constructible_v<I>,
            .get = [](const void* holder) -> void* { return static_cast<const Box<I>*>(holder)->Get(); },
            .reset = [](void* holder) { static_cast<Box<I>*>(holder)->Reset(); },
            .make = [](void* holder, const KindRow* kind) -> void* {
                auto& box = *static_cast<Box<I>*>(holder);
                if (kind) {
                    box._node.reset(static_cast<I*>(kind->make()));
                    box._copy = kind->copy;
                } else if constexpr (std::is_default_constructible_v<I>) {
                    box.template Emplace<I>();
                } else {
                    box.Reset();
                }
                return box._node.get();
            },
            .kinds = KindsOrNone<I>,
            .typeOf = TypeOfNode<I>,
            .fields = VisitNode<I>};
        static constexpr TypeRecord record{.kind = FieldKind::Owned,
                                           .name = ShortTypeName<I>(),
                                           .assign = Assigner<Box<I>>(),
                                           .element = TypeOf<I>,
                                           .owned = &access};
        return record;
    }
};

// ---- References into a scene ---------------------------------------------------------------------------------------

template <class T>
struct TypeRecordOf<Ref<T>> {
    static const TypeRecord& Record() {
        static constexpr ReferenceAccess access{.get = [](const void* ref) -> Referable* {
                                                    T* object = static_cast<const Ref<T>*>(ref)->Get();
                                                    return object ? AsReferable(object) : nullptr;
                                                },
                                                .set =
                                                    [](void* ref, Referable* object) {
                                                        T* target = object ? dynamic_cast<T*>(object) : nullptr;
                                                        if (object && !target) return false;
                                                        *static_cast<Ref<T>*>(ref) = Ref<T>(target);
                                                        return true;
                                                    }};
        static constexpr TypeRecord record{.kind = FieldKind::Reference,
                                           .name = ShortTypeName<T>(),
                                           .assign = Assigner<Ref<T>>(),
                                           .reference = &access};
        return record;
    }
};

}  // namespace Engine
