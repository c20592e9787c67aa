#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/text/LocalizedText.h"
#include "engine/text/TextLayout.h"

namespace Engine {

// A text in the world, measured in its units. It stands in the object's rectangle; without one, around its place.
class MeshText : public Renderer, public ITextHolder {
public:
    MeshText();
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;
    void OnRectChanged() override { Rebuild(); }
    void OnFieldsChanged() override { Rebuild(); }

    const std::string& Text() const override { return _text; }
    void SetText(std::string text) override;

    const TextSettings& Settings() const { return _settings; }
    // text.Change([](TextSettings& settings) { settings.size = 2; });
    template <class F>
    void Change(F&& change) {
        change(_settings);
        Rebuild();
    }
    // Fades face and outline together.
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }

    // All measures are exact at once, after any change.
    const TextLayout& Layout() const;
    // Drops what was measured and drawn.
    void Rebuild();

    Box3 Bounds() const override;
    void Draw(DrawContext& context) override;

private:
    Rect Place() const;
    void BuildFor(float pixelsPerUnit);

    std::string _text;
    TextSettings _settings;
    float _alpha = 1;
    mutable std::optional<TextLayout> _layout;
    std::vector<TextPiece> _pieces;
    float _builtFor = 0;  // pixels a unit; 0: not built
    float _lastSeen = 0;  // pixels a unit in the drawing before
};

}  // namespace Engine
