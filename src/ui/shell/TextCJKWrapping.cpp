#include "ui/shell/TextCJKWrapping.h"

#include <algorithm>

#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "ui/shell/Kinsoku.h"

namespace Tavrin::Omber::GUI {
namespace {

// Without the tags for colours and sizes.
std::string WithoutTags(std::string_view text) {
    constexpr std::string_view kTags[] = {"</color>", "</size>", "<color=#", "<size="};
    std::string plain;
    while (!text.empty()) {
        const auto* const tag = std::ranges::find_if(kTags, [&](std::string_view t) { return text.starts_with(t); });
        if (tag == std::end(kTags)) {
            plain += text.front();
            text.remove_prefix(1);
            continue;
        }
        const std::size_t end = text.find('>');
        if (end == std::string_view::npos) return plain.append(text);
        text.remove_prefix(end + 1);
    }
    return plain;
}

}  // namespace

void TextCJKWrapping::OnCreate() {
    _text = Get<Engine::Label>();
    if (auto* localized = Get<Engine::LocalizedText>()) {
        localized->OnLocalize.Connect(Owned(),
                                      [this](std::string& translation) { ProcessWrappingByLocalize(translation); });
    }
}

void TextCJKWrapping::ProcessWrappingByLocalize(std::string& translation) {
    _source = PreProcess ? PreProcess(std::move(translation)) : std::move(translation);
    translation = _wrapped = GetWrappedStringInCurrentLanguage(_source);
}

void TextCJKWrapping::Wrap() {
    if (!_text) return;
    auto* const localized = Get<Engine::LocalizedText>();
    localized && !localized->Term().empty() ? localized->Localize() : WrapText();
}

void TextCJKWrapping::OnTextChanged() {
    if (_text && _text->Text() != _wrapped) WrapText();
}

void TextCJKWrapping::WrapText() {
    if (_text->Text() != _wrapped) _source = _text->Text();
    _wrapped = GetWrappedStringInCurrentLanguage(_source);
    _text->SetText(_wrapped);
}

std::string TextCJKWrapping::GetWrappedStringInCurrentLanguage(std::string_view text) {
    const Kinsoku* const rules = Kinsoku::Of(Part<Engine::Localization>().Language());
    if (!_text) return std::string(text);
    if (_text->Settings().wrap != !rules) _text->Change([&](Engine::TextSettings& s) { s.wrap = !rules; });
    if (!rules) return std::string(text);

    const auto measure = [&](std::string_view word) {
        const bool isRich = _text->Settings().rich && word.contains('<');
        return _text->Measure(isRich ? WithoutTags(word) : std::string(word), 0, 0).PreferredSize().x;
    };
    return rules->Wrap(text, _text->Rect().Width(), measure("m m") - measure("mm"), measure);
}

}  // namespace Tavrin::Omber::GUI
