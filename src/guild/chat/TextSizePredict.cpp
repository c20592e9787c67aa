#include "guild/chat/TextSizePredict.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "ui/common/StringExtension.h"

namespace Tavrin::Omber::GUI::Guild {
namespace {

void DropLineEnds(std::string& text) {
    while (text.ends_with('\n')) text.pop_back();
}

}  // namespace

void TextSizePredict::TruncateAndShowMessage(Engine::Label& label, std::string_view text) const {
    std::string shown = MaxCharCount < 0 ? std::string(text) : StringExtension::Truncate(text, MaxCharCount);
    DropLineEnds(shown);
    Engine::TextLayout layout = label.Measure(shown, MaxSize.x, MaxSize.y);
    if (MaxLineCount >= 0 && layout.Lines().size() > static_cast<std::size_t>(MaxLineCount)) {
        shown.resize(layout.Lines()[static_cast<std::size_t>(MaxLineCount)].begin);
        DropLineEnds(shown);
        layout = label.Measure(shown, MaxSize.x, MaxSize.y);
    }
    float width = 0;
    for (const Engine::TextLine& line : layout.Lines()) width = std::max(width, line.width);
    label.SetText(std::move(shown));
    label.Rect().SetSize(0, width);
    label.Rect().SetSize(1, layout.PreferredSize().y);
}

}  // namespace Tavrin::Omber::GUI::Guild
