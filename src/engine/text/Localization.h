#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/Signal.h"
#include "engine/data/AssetRef.h"

namespace Engine {

class Preferences;

// Texts by term and language. The source "name" is the file texts/<name>.json:
//
//     {"languages": ["English", "Japanese"], "terms": {"Menu/yes": ["Yes", "はい"], "Menu/no": ["No", "いいえ"]}}
class LocalizationSource : public Asset {
public:
    std::vector<std::string> languages;
    // In the order of the languages; those at the end may be left out.
    std::map<std::string, std::vector<std::string>, std::less<>> terms;
    // Terms that have no text, with the one of any source that says it for them.
    std::map<std::string, std::string, std::less<>> sameAs;

    void Fields(FieldVisitor& v) {
        v("languages", languages);
        v("terms", terms);
        v("sameAs", sameAs);
    }
    bool Has(std::string_view language) const { return ColumnOf(language) < languages.size(); }
    // None when it has no text for the term in this language.
    const std::string* Find(std::string_view term, std::string_view language) const;

private:
    std::size_t ColumnOf(std::string_view language) const;
};

// Says everything in the player's language. Languages go by name: "English", "Chinese", "Chinese (Simplified)",
// "Japanese", "Korean". The player's choice is kept in the preferences, and taken as soon as a source has it.
class Localization : public AppPart {
public:
    explicit Localization(App& app);

    // The running App's, for functions that no component calls.
    static Localization& Current();

    // Terms of later sources replace equal ones. All texts are localised again at once.
    void AddSource(AssetRef<LocalizationSource> source);
    // What is already said keeps its words: it may be seen for a while yet.
    void RemoveSource(const LocalizationSource& source);
    // Reads those that were loaded by name once more. One that can't be read any longer stays as it is.
    void ReloadSources();

    const std::string& Language() const { return _language; }
    // Ignored when it is the current one, or no source has it.
    void SetLanguage(std::string_view language);
    bool IsSupported(std::string_view language) const;
    // All that some source has.
    std::vector<std::string> Languages() const;

    // None when the current language has no text for the term.
    std::optional<std::string> Translate(std::string_view term) const;
    // The term itself then, and a warning at the first time.
    std::string TranslateOrTerm(std::string_view term);

    // The language changed, or a source has come.
    Signal<> Changed;
    // Grows with each change.
    int Version() const { return _version; }

private:
    const std::string* Find(std::string_view term) const;
    void RaiseChanged();

    Preferences& Kept() const;

    App& _app;
    std::vector<AssetRef<LocalizationSource>> _sources;
    std::string _language = "English";
    std::set<std::string, std::less<>> _missing;
    int _version = 0;
};

}  // namespace Engine
