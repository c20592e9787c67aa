/*
 * Turns a stored object into Base64 text and back: Write encodes its message, Read decodes one
 * into an object that the caller has made.
 */
#include "serialization/MemberText.h"

#include "engine/core/Error.h"
#include "engine/crypto/Encoding.h"
#include "engine/wire/Wire.h"
#include "serialization/PrecompiledAssetModel.h"

using namespace Engine;

namespace {
constexpr std::string_view kNull = "null";
}

std::string MemberText::Write(const void* value, const std::type_info& type, const TypeRecord& record) {
    if (!value) return std::string(kNull);
    if (PrecompiledAssetModel::GetKeyImpl(type) < 0) {
        throw WireError(WireFault::UnexpectedSubtype, std::string(record.name) + " isn't stored");
    }
    return ToBase64(WriteWire(value, record));
}

bool MemberText::Read(std::string_view text, void* into, const TypeRecord& record, std::string_view place) {
    if (text == kNull) return false;
    try {
        ReadWire(FromBase64(text), into, record, true);
    } catch (const std::exception& fault) {
        // The new Exception keeps only the words of the fault, after the place, so callers can't
        // ask it for a WireError's kind.
        throw Exception(std::string(place) + ": " + fault.what());
    }
    return true;
}
