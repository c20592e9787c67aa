#include "engine/text/Localization.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace Engine {

std::size_t LocalizationSource::ColumnOf(std::string_view language) const {
    return static_cast<std::size_t>(std::ranges::find(languages, language) - languages.begin());
}

const std::string* LocalizationSource::Find(std::string_view term, std::string_view language) const {
    const auto row = terms.find(term);
    const auto column = ColumnOf(language);
    if (row == terms.end() || column >= languages.size() || column >= row->second.size()) return nullptr;
    return &row->second[column];
}

void Localization::AddSource(AssetRef<LocalizationSource> source) {
    if (!source) return;
    _sources.push_back(std::move(source));
    TakeStoredChoice();
    RaiseChanged();
}

void Localization::RemoveSource(const LocalizationSource& source) {
    if (std::erase_if(_sources, [&](const auto& entry) { return entry.Get() == &source; })) RaiseChanged();
}

void Localization::KeepChoiceIn(std::unique_ptr<ILanguageStore> store) {
    _store = std::move(store);
    const std::string before = _language;
    TakeStoredChoice();
    if (_language != before) RaiseChanged();
}

void Localization::TakeStoredChoice() {
    if (!_store) return;
    std::string stored = _store->ReadLanguage();
    if (IsSupported(stored)) _language = std::move(stored);
}

void Localization::SetLanguage(std::string_view language) {
    if (language == _language || !IsSupported(language)) return;
    _language = language;
    if (_store) _store->StoreLanguage(_language);
    RaiseChanged();
}

void Localization::RaiseChanged() {
    ++_version;
    Changed.Raise();
}

bool Localization::IsSupported(std::string_view language) const {
    return std::ranges::any_of(_sources, [&](const auto& source) { return source && source->Has(language); });
}

std::optional<std::string> Localization::Translate(std::string_view term) const {
    for (auto source = _sources.rbegin(); source != _sources.rend(); ++source) {
        if (const std::string* text = *source ? (*source)->Find(term, _language) : nullptr) return *text;
    }
    return std::nullopt;
}

std::string Localization::TranslateOrTerm(std::string_view term) {
    if (auto text = Translate(term)) return *std::move(text);
    if (_missing.emplace(term).second) {
        Log::Warning("no " + _language + " text for \"" + std::string(term) + "\"");
    }
    return std::string(term);
}

}  // namespace Engine
