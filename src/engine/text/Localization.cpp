/*
 * Looks up terms in the current language, through a list of sources in which the latest is asked
 * first. Sources are loaded from JSON by a loader that the constructor registers, so this part
 * must exist before one is loaded by name. Adding or reloading sources and choosing another
 * language each raise the version and then tell the listeners. The language changes only to one
 * that some source has.
 */
#include "engine/text/Localization.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Preferences.h"

namespace Engine {
namespace {

constexpr std::string_view kPreference = "language";

}  // namespace

std::size_t LocalizationSource::ColumnOf(std::string_view language) const {
    // An unknown language gives the number of languages, one past the last column; Has and Find
    // rely on that.
    return static_cast<std::size_t>(std::ranges::find(languages, language) - languages.begin());
}

const std::string* LocalizationSource::Find(std::string_view term, std::string_view language) const {
    const auto row = terms.find(term);
    const auto column = ColumnOf(language);
    // A row may be shorter than the list of languages: with English and Japanese but a single
    // text, Japanese is column 1 and finds nothing. An empty text, in contrast, counts as found.
    if (row == terms.end() || column >= languages.size() || column >= row->second.size()) return nullptr;
    return &row->second[column];
}

Localization::Localization(App& app) : _app(app) {
    app.Part<Assets>().AddLoader<LocalizationSource>([](Assets& assets, std::string_view name) {
        const std::string path = "texts/" + std::string(name) + ".json";
        const auto text = assets.Read(path);
        if (!text) throw Exception("there is no file " + path);
        auto source = std::make_unique<LocalizationSource>();
        ReadJson(*text, *source, {.file = path, .strict = true, .uniqueNames = true});
        return source;
    });
}

Localization& Localization::Current() { return App::Current().Part<Localization>(); }

void Localization::AddSource(AssetRef<LocalizationSource> source) {
    if (!source) return;
    _sources.push_back(std::move(source));
    // The kept choice is looked at again with each source, because the language may have been
    // unknown until this one came.
    std::string chosen = Kept().GetText(kPreference);
    if (IsSupported(chosen)) _language = std::move(chosen);
    RaiseChanged();
}

void Localization::RemoveSource(const LocalizationSource& source) {
    std::erase_if(_sources, [&](const auto& entry) { return entry.Get() == &source; });
}

void Localization::ReloadSources() {
    for (AssetRef<LocalizationSource>& source : _sources) {
        const auto fresh = _app.Part<Assets>().Load<LocalizationSource>(source.Slot()->name);
        if (fresh) source = fresh;
    }
    // Terms that are still without a text after reloading are warned about once more.
    _missing.clear();
    RaiseChanged();
}

Preferences& Localization::Kept() const { return _app.Part<Preferences>(); }

void Localization::SetLanguage(std::string_view language) {
    if (language == _language || !IsSupported(language)) return;
    _language = language;
    Kept().SetText(kPreference, _language);
    RaiseChanged();
}

void Localization::RaiseChanged() {
    // Raised before the signal, so that listeners who note the version while they localise note
    // the new one. Otherwise they would seem outdated and do it all again when next enabled.
    ++_version;
    Changed.Raise();
}

bool Localization::IsSupported(std::string_view language) const {
    return std::ranges::any_of(_sources, [&](const auto& source) { return source && source->Has(language); });
}

std::vector<std::string> Localization::Languages() const {
    std::vector<std::string> all;
    for (const auto& source : _sources) {
        if (!source) continue;
        for (const std::string& language : source->languages) {
            if (std::ranges::find(all, language) == all.end()) all.push_back(language);
        }
    }
    return all;
}

const std::string* Localization::Find(std::string_view term) const {
    for (auto source = _sources.rbegin(); source != _sources.rend(); ++source) {
        if (const std::string* text = *source ? (*source)->Find(term, _language) : nullptr) return text;
    }
    return nullptr;
}

std::optional<std::string> Localization::Translate(std::string_view term) const {
    const std::string* text = Find(term);
    // Only when no source has the term itself. The other term is searched for in all sources, not
    // just in the one that names it, but its own sameAs isn't followed. If it has no text either,
    // earlier sources may name another.
    for (auto source = _sources.rbegin(); !text && source != _sources.rend(); ++source) {
        if (!*source) continue;
        const auto other = (*source)->sameAs.find(term);
        if (other != (*source)->sameAs.end()) text = Find(other->second);
    }
    return text ? std::optional(*text) : std::nullopt;
}

std::string Localization::TranslateOrTerm(std::string_view term) {
    if (auto text = Translate(term)) return *std::move(text);
    // The set holds terms without their language, so a term is warned about once until the sources
    // are reloaded, even if the language changes in between.
    if (_missing.emplace(term).second) {
        Log::Warning("no " + _language + " text for \"" + std::string(term) + "\"");
    }
    return std::string(term);
}

}  // namespace Engine
