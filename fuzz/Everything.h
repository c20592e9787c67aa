/*
 * Gives the fuzz targets one record that puts scalars, text, containers and an optional beside
 * pointers to two small class hierarchies and to itself. Every type lists its members in Fields,
 * handing the visitor a name, a number and the member by reference. The two KindsOf overloads are
 * told apart by their pointer argument and return the table that ties the concrete classes of a
 * hierarchy to their names.
 */
#pragma once

// Records with every kind of member, for the targets of all formats.

#include "engine/data/EnumNames.h"
#include "engine/math/Color.h"

namespace Fuzz {

using namespace Engine;

// The values are separate bits, so One and Two together make 3. A value-initialised Choice is 0,
// which has no enumerator.
enum class Choice : std::uint8_t { One = 1, Two = 2 };
ENUM_NAMES(Choice, Flags, One, Two)

struct INode {
    virtual ~INode() = default;
    virtual void Fields(FieldVisitor&) {}
};
struct Leaf : INode {
    int value = 0;
    void Fields(FieldVisitor& v) override { v({"value", 1}, value); }
};
struct Branch : INode {
    std::vector<Box<INode>> nodes;
    void Fields(FieldVisitor& v) override { v({"nodes", 1}, nodes); }
};
inline const KindTable& KindsOf(const INode*) {
    static constexpr KindRow rows[] = {KindOf<INode, Leaf>("Leaf", 1), KindOf<INode, Branch>("Branch", 2)};
    static constexpr KindTable table{"INode", "", rows};
    return table;
}

// A class with members of its own, and one that adds to them.
struct Base {
    float time = 0;
    virtual ~Base() = default;
    virtual void Fields(FieldVisitor& v) { v({"time", 1}, time); }
};
struct Derived : Base {
    std::string name;
    void Fields(FieldVisitor& v) override {
        Base::Fields(v);
        // The number 1 is already taken by time in Base, so this call has to stand between the
        // inherited members and the class's own.
        v.Own(2);
        v({"name", 1}, name);
    }
};
inline const KindTable& KindsOf(const Base*) {
    // Base can be instantiated and so has a row of its own, unlike INode above.
    static constexpr KindRow rows[] = {KindOf<Base, Base>("Base"), KindOf<Base, Derived>("Derived")};
    static constexpr KindTable table{"Base", "", rows};
    return table;
}

struct Everything {
    bool flag = false;
    std::int8_t small = 0;
    std::uint64_t large = 0;
    double number = 0;
    std::string text;
    Choice choice = Choice::One;
    Color tint;
    // Not empty from the start, so an empty list differs from the default and can't be left out as
    // if it were one.
    std::vector<std::int32_t> list = {1};
    std::array<float, 3> fixed{};
    std::map<Choice, std::string> map;
    std::optional<std::string> maybe;
    Box<INode> node;
    std::shared_ptr<Base> base;
    // The record can nest in itself as deep as the input says; the null default ends the chain.
    std::unique_ptr<Everything> next;

    void Fields(FieldVisitor& v) {
        v({"flag", 1}, flag);
        v({"small", 2, Unless(0)}, small);
        v({"large", 3}, large);
        v({"number", 4}, number);
        v({"text", 5}, text);
        v({"choice", 6}, choice);
        v({"tint", 7}, tint);
        v({"list", 8}, list);
        v({"fixed", 9}, fixed);
        v({"map", 10}, map);
        v({"maybe", 11}, maybe);
        v({"node", 12}, node);
        v({"base", 13}, base);
        v({"next", 14}, next);
    }
};

}  // namespace Fuzz
