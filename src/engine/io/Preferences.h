#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/App.h"
#include "engine/core/Worker.h"
#include "engine/data/Fields.h"

namespace Engine {

// Small values that stay from one run to the next. What is set is read at once, and reaches the disk at Save() or
// SaveSoon(), when the program pauses and when it ends.
class Preferences : public AppPart {
public:
    explicit Preferences(App& app);
    ~Preferences() override;

    // A missing value, and one of another kind, reads as the default.
    int GetInt(std::string_view key, int otherwise = 0) const { return Get(_numbers, key, otherwise); }
    float GetFloat(std::string_view key, float otherwise = 0) const { return Get(_floats, key, otherwise); }
    std::string GetText(std::string_view key, std::string otherwise = {}) const {
        return Get(_texts, key, std::move(otherwise));
    }
    void SetInt(std::string_view key, int value) { Set(_numbers, key, value); }
    void SetFloat(std::string_view key, float value) { Set(_floats, key, value); }
    void SetText(std::string_view key, std::string value) { Set(_texts, key, std::move(value)); }
    // A missing key is fine.
    void Delete(std::string_view key);

    // What can't be written is logged, and written with the next save.
    void Save() override;
    // Whether that is on the disk. Ask right after Save().
    bool IsSaved() const;
    // By a worker, after this frame: a disk may take longer than a frame has.
    void SaveSoon() { _isDue = true; }

    void Fields(FieldVisitor& v) {
        v("numbers", _numbers);
        v("floats", _floats);
        v("texts", _texts);
    }

private:
    struct Target;

    // All values, as they are to be written; none when there is nothing new.
    std::optional<std::string> TakeText();
    void Update();

    template <class T>
    using Values = std::map<std::string, T, std::less<>>;

    template <class T>
    static T Get(const Values<T>& values, std::string_view key, T otherwise) {
        const auto found = values.find(key);
        return found == values.end() ? std::move(otherwise) : found->second;
    }
    template <class T>
    void Set(Values<T>& values, std::string_view key, T value) {
        Delete(key);  // it may have been of another kind
        values.emplace(key, std::move(value));
        _changed = true;
    }

    std::shared_ptr<Target> _target;
    Values<int> _numbers;
    Values<float> _floats;
    Values<std::string> _texts;
    bool _changed = false, _isDue = false;
    int _version = 0;
    Worker _worker;
    bool _unreadable = false;  // the file; set aside before it is written
};

}  // namespace Engine
