/*
 * Finds a row of an interface's table by stored name, message number or runtime type, scanning in
 * order and yielding null when none fits.
 */
#include "engine/data/Fields.h"

namespace Engine {

const KindRow* KindTable::ByName(std::string_view name) const {
    if (!name.starts_with(prefix)) return nullptr;
    name.remove_prefix(prefix.size());
    for (const KindRow& row : rows) {
        if (row.name == name) return &row;
    }
    return nullptr;
}

const KindRow* KindTable::ByNumber(int number) const {
    // Many rows may hold 0, so it identifies none.
    if (number == 0) return nullptr;
    for (const KindRow& row : rows) {
        if (row.number == number && !row.alias) return &row;
    }
    return nullptr;
}

const KindRow* KindTable::ByType(const std::type_info& type) const {
    for (const KindRow& row : rows) {
        if (*row.type == type && !row.alias) return &row;
    }
    return nullptr;
}

}  // namespace Engine
