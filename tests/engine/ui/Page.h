#pragma once

#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Engine {

// A screen of 1000 x 600 with one canvas, in which a unit is a pixel.
struct Page : testing::Test {
    TestApp app;
    SceneObject* canvas;

    Page() {
        app.SetScreen(1000, 600);
        canvas = SceneObject::Create("canvas", nullptr, Space::Rect);
        canvas->AddComponent<Canvas>();
    }

    // From the parent's lower left corner.
    static SceneObject* Box(const char* name, SceneObject* parent, const Rect& place) {
        SceneObject* object = SceneObject::Create(name, parent);
        object->Rect()->SetAnchors({0, 0}, {0, 0});
        object->Rect()->SetPivot({0, 0});
        object->Rect()->SetAnchoredPosition(place.Min());
        object->Rect()->SetSizeDelta(place.Size());
        return object;
    }
    template <class T>
    static T* Make(const char* name, SceneObject* parent, const Rect& place) {
        SceneObject* object = Box(name, parent, place);
        object->AddComponent<Image>();
        return object->AddComponent<T>();
    }
};

// Keeps what is drawn.
struct RecordingPainter : Painter {
    struct Piece {
        const Texture* texture;
        std::vector<ScreenVertex> vertices;
        std::optional<Rect> clip;
    };
    std::vector<Piece> pieces;
    std::optional<Rect> clip;
    Vector2 size{1000, 600};

    Vector2 Size() const override { return size; }
    void Draw(const Texture* texture, std::span<const ScreenVertex> vertices, std::span<const std::uint32_t>,
              Blend) override {
        pieces.push_back({texture, {vertices.begin(), vertices.end()}, clip});
    }
    void SetClip(const std::optional<Rect>& to) override { clip = to; }
    const std::optional<Rect>& Clip() const override { return clip; }
    void Clear(const Color&) override {}
};

}  // namespace Engine
