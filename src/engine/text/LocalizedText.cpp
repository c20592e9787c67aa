/*
 * Turns a term into the text shown by the holder on the same object. The translation is filled
 * with parameters, offered to the OnLocalize handlers and only then handed to the holder. It runs
 * again when the term, the parameters or the translations change.
 */
#include "engine/text/LocalizedText.h"

#include "engine/text/Localization.h"

namespace Engine {
namespace {

Localization& Translations() { return App::Current().Part<Localization>(); }

}  // namespace

void LocalizedText::OnCreate() {
    Translations().Changed.Connect(Owned(), [this] { Localize(); });
}

void LocalizedText::OnEnable() {
    // Versions count from 0 and this one begins at -1, so a text that was never localised is
    // caught here too, not only one that fell behind.
    if (_version != Translations().Version()) Localize();
}

void LocalizedText::SetTerm(std::string term) {
    _term = std::move(term);
    Localize();
}

void LocalizedText::Localize() {
    Localization& translations = Translations();
    // Noted even without a term, so that such a text counts as up to date.
    _version = translations.Version();
    if (_term.empty()) return;
    _translation = translations.TranslateOrTerm(_term);
    if (const auto* parameters = Get<LocalizedParams>()) _translation = parameters->Fill(_translation);
    OnLocalize.Raise(_translation);
    if (auto* holder = Get<ITextHolder>()) holder->SetText(_translation);
    OnLocalized.Raise();
}

void LocalizedParams::OnFieldsChanged() {
    if (auto* text = Get<LocalizedText>()) text->Localize();
}

void LocalizedParams::Set(std::string name, std::string value, bool refresh, bool translate) {
    _values.insert_or_assign(std::move(name), Value{std::move(value), translate});
    if (!refresh) return;
    if (auto* text = Get<LocalizedText>()) text->Localize();
}

std::string LocalizedParams::Fill(std::string_view text) const {
    std::string filled;
    while (true) {
        // Without an opening, the second search begins at npos and finds nothing, so one check
        // serves for both.
        const auto open = text.find("{["), close = text.find("]}", open);
        if (close == std::string_view::npos) break;
        const auto value = _values.find(text.substr(open + 2, close - open - 2));
        filled += text.substr(0, open);
        if (value == _values.end()) {
            filled += "{[";
            // Only the opening is passed over, so a place behind it is still found: with X for
            // "name", "{[a {[name]}" becomes "{[a X".
            text.remove_prefix(open + 2);
            continue;
        }
        // What is filled in isn't searched again, so a value that contains "{[" is shown as it is.
        filled += value->second.translate ? Translations().TranslateOrTerm(value->second.text) : value->second.text;
        text.remove_prefix(close + 2);
    }
    return filled.append(text);
}

}  // namespace Engine
