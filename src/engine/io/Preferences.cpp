#include "engine/io/Preferences.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"

namespace Engine {

Preferences::Preferences(App& app) : _file(Files::JoinSafe(app.Part<Paths>().DataPath(), "preferences.json")) {
    if (!Files::Exists(_file)) return;
    try {
        const Json stored = Json::Parse(Files::Read(_file));
        // One value that makes no sense costs none of the others.
        const auto read = [&]<class T>(const char* kind, Values<T>& values) {
            for (const auto& [key, value] : stored[kind].Members()) {
                try {
                    values.emplace(key, FromJson<T>(value, {.file = key}));
                } catch (const Exception& fault) {
                    Log::Error(std::string("a stored preference can't be read: ") + fault.what());
                }
            }
        };
        read("numbers", _numbers);
        read("floats", _floats);
        read("texts", _texts);
    } catch (...) {
        Log::CurrentException("the stored preferences can't be read");
        _unreadable = true;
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

Preferences::~Preferences() { Save(); }

void Preferences::Save() {
    if (!_changed) return;
    try {
        if (_unreadable) {
            Files::SetAside(_file);
            _unreadable = false;
        }
        Files::WriteAtomically(_file, MembersToJson([this](FieldVisitor& v) { Fields(v); }, {}).ToText(2));
        _changed = false;
    } catch (...) {
        Log::CurrentException("the preferences were not saved");
    }
}

}  // namespace Engine
