/*
 * Prints a reference of component classes by making one component of each and asking it about
 * itself. PrintClasses picks the classes and PrintClass prints one, with its members and then its
 * methods. PrintMembers goes through the component twice: once to store the defaults as Json, and
 * once with MemberPrinter, which sets each default beside the words from KindOf. KindOf may put
 * items into the component it looks at, so the components here are made for printing and then
 * dropped.
 */
#include "omber-look/Lists.h"

#include <cstdio>
#include <memory>
#include <string>

#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Transform.h"

using namespace Engine;

namespace Look {
namespace {

// References have no text of their own.
struct NoLinks : JsonLinks {
    void Read(const Json&, void*, const TypeRecord&) override {}
    Json Write(const void*, const TypeRecord&) override { return nullptr; }
};

// The members of a record by name: "[x, y]", or "{on, call, arg}".
std::string MembersOf(void* record, const TypeRecord& type) {
    // The record tells its members to this visitor one after the other, and each but the first is
    // preceded by a comma.
    struct Names final : FieldVisitor {
        std::string text;
        void Visit(const Key& key, void*, const TypeRecord&) override {
            text += (text.empty() ? "" : ", ") + std::string(key.StoredName());
        }
    } names;
    type.fields(record, names);
    return type.form == RecordForm::Positional ? "[" + names.text + "]" : "{" + names.text + "}";
}

// What a member takes, in an author's words. Lists and the like get an item for it.
std::string KindOf(void* member, const TypeRecord& type) {
    const std::string name(type.name);
    switch (type.kind) {
        case FieldKind::Bool: return "true or false";
        case FieldKind::Integer: return "whole number";
        case FieldKind::Float: return "number";
        case FieldKind::Text: return "text";
        case FieldKind::Record:
            // A record with a text form shows both ways to write it: first that text in quotes,
            // then its members.
            return (type.toText ? "\"" + type.toText(member) + "\" or " : "") + MembersOf(member, type);
        case FieldKind::Reference: return "\"@path\" of a " + name;
        case FieldKind::Asset: return "name of a " + name;
        case FieldKind::Optional: return KindOf(type.optional(member, true), type.element());
        case FieldKind::List: {
            // The kind of an item is read from a real item, since a record has to be visited to
            // name its members. An empty list therefore gets one first, which changes the
            // component.
            void* const item = type.list->size(member) > 0 ? type.list->at(member, 0) : type.list->append(member);
            return "list of " + KindOf(item, type.element());
        }
        case FieldKind::Map: {
            // As with a list, an item has to be there to be described. The key is only needed to
            // place it and is dropped afterwards, once KindOf has returned.
            void* const key = type.map->makeKey();
            bool added = false;
            const std::string item = KindOf(type.map->place(member, key, added), type.element());
            type.map->dropKey(key);
            return "by name: " + item;
        }
        case FieldKind::Enum: {
            std::string names;
            // An enum without a table of names, or with an empty one, is described as a number.
            const EnumTable* const table = type.names ? type.names() : nullptr;
            for (const EnumName& row : table ? table->names : std::span<const EnumName>()) {
                names += (names.empty() ? "" : ", ") + std::string(row.name);
            }
            return names.empty() ? "number" : "one of " + names;
        }
        case FieldKind::Owned: return name;
    }
    return name;
}

// Prints one row for each member that templates may set: its name, its default and what it takes.
// It keeps only a reference to the defaults, so these must outlive it.
class MemberPrinter final : public FieldVisitor {
public:
    explicit MemberPrinter(const Json& defaults) : _defaults(defaults) {}
    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        if (!key.inTemplates) return;
        const Json& value = _defaults[key.StoredName()];
        std::printf("  %-18s %-22s %s\n", key.StoredName(), value.IsNull() ? "" : value.ToText().c_str(),
                    KindOf(member, type).c_str());
    }

private:
    const Json& _defaults;
};

// The defaults have to be taken before the printer runs, because KindOf adds items to empty lists
// and maps, and these would then show up as defaults.
void PrintMembers(Component& component) {
    NoLinks links;
    const Json defaults = MembersToJson([&](FieldVisitor& v) { component.Fields(v); },
                                        {.inTemplates = true, .links = &links, .shortForms = true});
    MemberPrinter printer(defaults);
    component.Fields(printer);
}

void PrintClass(std::string_view name, const ClassInfo& info) {
    // A string_view needn't end in a zero, so its length is handed to printf as the precision.
    std::printf("%.*s\n", static_cast<int>(name.size()), name.data());
    PrintMembers(*std::unique_ptr<Component>(info.make()));
    for (const MethodEntry& method : info.methods) {
        // The index of the alternative that method.kind holds picks the words, so this order must
        // follow the order of its alternatives. The first one, without words, gives empty
        // parentheses.
        static constexpr const char* kArguments[] = {"", "true or false", "whole number", "number", "text"};
        std::printf("  %.*s(%s)\n", static_cast<int>(method.name.size()), method.name.data(),
                    kArguments[method.kind.index()]);
    }
    std::printf("\n");
}

}  // namespace

// Names are looked up one at a time, so classes before an unknown name are already printed when
// the exception is thrown. Its text lists the known names. Without names, an introduction and the
// members of RectTransform come first, then all classes.
void PrintClasses(std::span<const std::string> only) {
    const auto& classes = App::Current().Part<Scenes>().Classes().All();
    for (const std::string& name : only) {
        const auto found = classes.find(name);
        if (found == classes.end()) {
            std::string names;
            for (const auto& [known, info] : classes) names += (names.empty() ? "" : ", ") + std::string(known);
            throw Exception("there is no class \"" + name + "\"; there are " + names);
        }
        PrintClass(found->first, *found->second);
    }
    if (!only.empty()) return;
    std::printf(
        "An object has \"name\", \"tag\", \"active\", \"layer\", \"components\", \"children\", or a \"template\" with "
        "what to \"set\"\n"
        "in it, and is placed by \"pos\", \"rot\" and \"scale\", or by a \"rect\" \"at\" a place, with\n");
    PrintMembers(*std::unique_ptr<Component>(ClassOf<RectTransform>().make()));
    std::printf("\nEach component has its class as \"type\", may be \"enabled\": false, and holds\n\n");
    for (const auto& [name, info] : classes) PrintClass(name, *info);
}

}  // namespace Look
