#pragma once

#include <any>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>

// A type that stored assets may hold.
struct StoredType {
    const std::type_info* type;
    int key;  // of the message that carries it; a kind's is that of its root
};

// Knows every type that stored assets may hold, and writes and reads a value of any of them by the key of its message.
// Keys are never stored.
//
// A value is handed over as a Box of its root where that has kinds (Box<KEvent>, Box<IConditionOfModel>), as a
// TimelineList, or else as itself.
class PrecompiledAssetModel {
public:
    static constexpr int kFirstRoot = 160;

    // First all kinds, then the roots, which have messages of their own.
    static std::span<const StoredType> KnownTypes();
    // -1: the type isn't stored. Bases don't count.
    static int GetKeyImpl(const std::type_info& type);

    // A message without header or length; nothing for a key that no root has. Throws a WireError.
    static std::string Serialize(int key, const std::any& value);
    // Into a copy of the given value, or into a new one; none for a key that no root has. Throws a WireError.
    static std::any Deserialize(int key, const std::any& value, std::string_view message);
};
