#include "quest/talk/DialogMaid.h"

#include <algorithm>

#include "assets/AssetFactory.h"
#include "engine/text/Localization.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "net/http/LanguageName.h"
#include "quest/talk/DialogPool.h"

using namespace Engine;
using Tavrin::Omber::AssetFactory;
using Tavrin::Omber::BrenvaleAssetType;

namespace {

constexpr std::string_view kNobody = "(None)";

// With all line ends written out, so that no word jumps to the next line while it appears.
std::string WithLineEnds(const std::string& text, std::span<const TextLine> lines) {
    std::string broken;
    for (std::size_t i = 0; i < lines.size() && lines[i].begin < text.size(); ++i) {
        const std::size_t end = i + 1 < lines.size() ? lines[i + 1].begin : text.size();
        if (!broken.empty() && broken.back() == ' ') broken.pop_back();
        if (!broken.empty() && broken.back() != '\n') broken += '\n';
        broken.append(text, lines[i].begin, end - lines[i].begin);
    }
    return broken;
}

}  // namespace

void DialogMaid::Fields(FieldVisitor& v) {
    v("_box", _box);
    v("_nextCursor", _nextCursor);
    v("_namePlate", _namePlate);
    v("_nameField", _nameField);
    v("_textField", _textField);
    v("_iconContainer", _iconContainer);
    v("_icon", _icon);
}

void DialogMaid::OnCreate() {
    Init();
    _box->SetActive(false);
}

void DialogMaid::OnLateUpdate() { _box->SetActive(_isShown); }

void DialogMaid::Init() { _iconContainer->SetActive(false); }

// ---- A line --------------------------------------------------------------------------------------------------------

void DialogMaid::ShowDialog(std::string_view dialogKey) {
    SetDialogMessage(Part<DialogPool>().GetDialogByKey(dialogKey));
}

void DialogMaid::SetDialogMessage(const DialogMessage& line) {
    _remainingText = line.Text;
    SetName(line.SpeakerName);
    SetIcon(line);
    SetNextParagraph();
    _isShown = true;
}

void DialogMaid::SetName(const std::string& name) {
    _namePlate->SetActive(!name.empty() && name != kNobody);
    _nameField->SetText(name);
}

void DialogMaid::SetIcon(const DialogMessage& line) {
    if (line.IconLocate == DialogIconLocate::Inherit) return;
    AssetRef<Sprite> picture;
    const bool hasFace = !line.IconName.empty() && line.IconName != DialogMessage::ICON_NONE;
    if (hasFace && line.IconLocate != DialogIconLocate::Clear) {
        picture =
            Part<AssetFactory>().LoadAssetFromBundle<Sprite>(BrenvaleAssetType::CharacterImage_AVATAR, line.IconName);
    }
    _iconContainer->SetActive(static_cast<bool>(picture));
    _icon->SetSprite(std::move(picture));
}

// ---- Its pages -----------------------------------------------------------------------------------------------------

void DialogMaid::SetNextParagraph() {
    do {
        _page = TakePage();
    } while (_page.empty() && !_remainingText.empty());
    _finished = _page.empty();
    _timer = 0;
    SetProgress(0);
}

// The next paragraph, or as much of it as the box holds; what is left goes on with the text behind it.
std::string DialogMaid::TakePage() {
    const std::size_t separator = _remainingText.find(DialogMessage::CONCAT_SYMBOL);
    std::string paragraph = _remainingText.substr(0, separator);
    _remainingText.erase(0,
                         separator == std::string::npos ? separator : separator + DialogMessage::CONCAT_SYMBOL.size());
    const Vector2 box = _textField->Object().Rect()->Size();
    const TextLayout layout = _textField->Measure(paragraph, box.x, box.y);
    const bool isEnglish = Part<Localization>().Language() == LanguageName::English;
    const std::size_t count = std::min(layout.Lines().size(), isEnglish ? MAX_ENG_LINES : MAX_CJK_LINES);
    if (count < layout.Lines().size()) {
        const std::size_t end = layout.Lines()[count].begin;
        if (!_remainingText.empty()) _remainingText.insert(0, "\n");
        _remainingText.insert(0, paragraph, end);
        paragraph.resize(end);
    }
    while (paragraph.ends_with('\n') || paragraph.ends_with(' ')) paragraph.pop_back();
    return WithLineEnds(paragraph, layout.Lines().first(count));
}

void DialogMaid::SetProgress(std::size_t progress) {
    _displayProgress = progress;
    _textField->SetText(_page.substr(0, progress));
    _nextCursor->SetActive(IsDisplayEnded());
}

void DialogMaid::UpdateProgress(float seconds) {
    if (_finished || IsDisplayEnded()) return;
    std::size_t progress = _displayProgress;
    for (_timer += seconds; _timer >= DISPLAY_TIME_PER_CHAR && progress < _page.size();
         _timer -= DISPLAY_TIME_PER_CHAR) {
        NextCodePoint(_page, progress);
    }
    if (progress != _displayProgress) SetProgress(progress);
}

void DialogMaid::ManualProceed() {
    if (_finished) return;
    if (IsDisplayEnded()) {
        SetNextParagraph();
    } else {
        SetProgress(_page.size());
    }
}

void DialogMaid::SkipProgress(bool waitForInput) {
    if (_finished) return;
    SetProgress(_page.size());
    if (!waitForInput) SetNextParagraph();
}
