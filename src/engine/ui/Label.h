#pragma once

#include <optional>

#include "engine/text/LocalizedText.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace Engine {

// Shows a text in its rectangle. All measures are exact at once, after any change.
class Label : public Graphic, public ITextHolder, public ILayoutElement {
public:
    Label() { _catchesPointer = false; }
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;
    void OnEnable() override { MarkLayout(); }
    void OnDisable() override { MarkLayout(); }
    void OnRectChanged() override;
    void OnFieldsChanged() override { Changed(); }

    const std::string& Text() const override { return _text; }
    void SetText(std::string text) override;

    const TextSettings& Settings() const { return _settings; }
    // label.Change([](TextSettings& settings) { settings.bestFit = true; });
    template <class F>
    void Change(F&& change) {
        change(_settings);
        Changed();
    }
    Engine::Color Color() const override { return _settings.color; }
    void SetColor(const Engine::Color& color) override;

    // The text as it stands in the rectangle.
    const TextLayout& Layout() const;
    std::span<const TextLine> Lines() const { return Layout().Lines(); }
    // Another text with the same settings, in a box of this size; the label doesn't change.
    TextLayout Measure(std::string_view text, float width, float height) const {
        return TextLayout(text, _settings, {width, height});
    }

    // Where a caret stands before the character at a byte offset, in the label's own space; and the offset nearest to a
    // point there.
    struct Caret {
        Vector2 foot;
        float height;
    };
    Caret CaretAt(std::size_t offset) const;
    std::size_t OffsetAt(Vector2 point) const;

    // What a layout may give. Of a best fit that is room for its smallest and its largest size, whatever size the
    // rectangle leaves it now; Layout() has that one's measures.
    float MinWidth() const override;
    float PreferredWidth() const override;
    float PreferredHeight() const override;

protected:
    void BuildPieces(std::vector<TextPiece>& pieces, float pixelsPerUnit) override;

private:
    void Changed();
    void MarkLayout();
    // A line's upper left corner and height, in the label's own space.
    std::pair<Vector2, float> PlaceOfLine(std::size_t line) const;

    std::string _text;
    TextSettings _settings;
    mutable std::optional<TextLayout> _layout;
    mutable Vector2 _box;  // that it was made for
};

}  // namespace Engine
