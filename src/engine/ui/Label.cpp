#include "engine/ui/Label.h"

#include "engine/text/Localization.h"

namespace Engine {

void Label::Fields(FieldVisitor& v) {
    DescribeDrawing(v);
    v("text", _text);
    _settings.Fields(v);
}

void Label::OnCreate() {
    // Other languages have other shapes for the same characters.
    App::Current().Part<Localization>().Changed.Connect(Owned(), [this] { Changed(); });
}

void Label::Changed() {
    _layout.reset();
    MarkDirty();
    App::Current().Part<LayoutSystem>().Mark(Object());
}

void Label::OnRectChanged() {
    MarkDirty();
    LayoutSystem& layouts = App::Current().Part<LayoutSystem>();
    if (!layouts.ArrangesNext(Object())) layouts.Mark(Object());
}

void Label::SetText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    Changed();
}

void Label::SetColor(const Engine::Color& color) {
    if (color == _settings.color) return;
    _settings.color = color;
    _layout.reset();
    MarkDirty();
}

const TextLayout& Label::Layout() const {
    // A box of no width would mean one without limits.
    const Vector2 size = Object().Rect()->Size(), box{std::max(size.x, 0.01f), std::max(size.y, 0.01f)};
    const bool heightMatters = _settings.bestFit || _settings.cutBelow;
    if (!_layout || box.x != _box.x || (heightMatters && box.y != _box.y)) {
        _layout.emplace(_text, _settings, box);
        _box = box;
    }
    return *_layout;
}

void Label::BuildPieces(std::vector<TextPiece>& pieces, float pixelsPerUnit) {
    pieces = Layout().Build(Rect().Rect(), pixelsPerUnit);
}

}  // namespace Engine
