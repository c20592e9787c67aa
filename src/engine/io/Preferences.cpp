#include "engine/io/Preferences.h"

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"

namespace Engine {

Preferences::Preferences(App& app) : _file(Files::JoinSafe(app.Part<Paths>().DataPath(), "preferences.json")) {
    if (!Files::Exists(_file)) return;
    try {
        MembersFromJson(Json::Parse(Files::Read(_file)), [this](FieldVisitor& v) { Fields(v); }, {});
    } catch (...) {
        Log::CurrentException("the stored preferences can't be read");
    }
}

void Preferences::Delete(std::string_view key) {
    const auto drop = [&](auto& values) {
        const auto found = values.find(key);
        if (found == values.end()) return;
        values.erase(found);
        _changed = true;
    };
    drop(_numbers);
    drop(_floats);
    drop(_texts);
}

void Preferences::Save() {
    Files::WriteAtomically(_file, MembersToJson([this](FieldVisitor& v) { Fields(v); }, {}).ToText(2));
    _changed = false;
}

void Preferences::Pause(bool paused) {
    if (paused) SaveChanges();
}

void Preferences::SaveChanges() {
    if (!_changed) return;
    try {
        Save();
    } catch (...) {
        Log::CurrentException("the preferences were not saved");
    }
}

}  // namespace Engine
