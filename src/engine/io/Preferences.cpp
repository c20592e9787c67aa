/*
 * Loads three maps of values from one JSON file and writes them back as a whole when something has
 * changed. TakeText turns the maps into text on the caller's thread; Save writes it there, while
 * Update hands it to a worker. Both go through the shared Target, whose lock and version numbers
 * keep an older text from replacing a newer one. A failed write is flagged there, and the next
 * TakeText picks it up.
 */
#include "engine/io/Preferences.h"

#include <atomic>
#include <mutex>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"

namespace Engine {

// The file, which a worker may be writing.
struct Preferences::Target {
    const std::string path;
    std::mutex lock;
    int written = 0;
    std::atomic<bool> hasFailed = false;

    explicit Target(std::string path) : path(std::move(path)) {}

    // A newer version stays.
    void Write(const std::string& text, int version) {
        const std::scoped_lock hold(lock);
        // If the worker holds version 3 and Save() has already written 4, the worker's late text
        // is dropped.
        if (version < written) return;
        try {
            Files::WriteAtomically(path, text);
            written = version;
        } catch (...) {
            Log::CurrentException("the preferences were not saved");
            hasFailed = true;
        }
    }
};

Preferences::Preferences(App& app)
    : _target(std::make_shared<Target>(Files::JoinSafe(app.Part<Paths>().DataPath(), "preferences.json"))) {
    // Registered before the early return below, since a first run without a file must save too.
    app.At(Phase::End, 0, [this] { Update(); });
    const std::string& file = _target->path;
    try {
        if (Files::FolderExists(file)) Files::SetAside(file);
        if (!Files::Exists(file)) return;
        const Json stored = Json::Parse(Files::Read(file));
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
        // The file stays where it is for now; TakeText moves it away before the first write would
        // replace it.
        _unreadable = true;
    }
}

// Looks through all three kinds, which is how Set keeps a key from living in two of them. Only a
// real removal counts as a change.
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

std::optional<std::string> Preferences::TakeText() {
    // The failed write had already cleared _changed, so it is raised again here. The exchange also
    // resets the flag for the next attempt.
    if (_target->hasFailed.exchange(false)) _changed = true;
    if (!_changed) return std::nullopt;
    try {
        if (_unreadable) {
            Files::SetAside(_target->path);
            _unreadable = false;
        }
    } catch (...) {
        Log::CurrentException("the preferences were not saved");
        // _changed is still set at this point, so the next save tries again.
        return std::nullopt;
    }
    _changed = false;
    return MembersToJson([this](FieldVisitor& v) { Fields(v); }, {}).ToText(2);
}

void Preferences::Save() {
    // Saving again under a higher version makes the result certain, whichever of the two gets the
    // lock first.
    if (_worker.IsAlive()) _changed = true;  // it may not have come to it yet
    if (const auto text = TakeText()) _target->Write(*text, ++_version);
}

bool Preferences::IsSaved() const { return !_changed && !_target->hasFailed; }

void Preferences::Update() {
    // While a worker is busy _isDue stays set, and a later call takes it up.
    if (!_isDue || _worker.IsAlive()) return;
    _isDue = false;
    if (auto text = TakeText()) {
        // The worker gets its own text and a share of the Target, so it doesn't touch the maps,
        // which may change meanwhile.
        _worker = Worker([target = _target, text = *std::move(text), version = ++_version](const std::stop_token&) {
            target->Write(text, version);
        });
    }
}

}  // namespace Engine
