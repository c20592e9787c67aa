/*
 * Measures painting a full page, in memory and in a window. Page lays everything out on 1920 x
 * 1080 units, scales it to the width of its painter, and sends the same draws to whichever painter
 * DrawOn gets. Draw and DrawBackground both end with Flush and Read, so these are on either side
 * of a ratio. For the window, the component Shown hands the page to the render system as an
 * overlay.
 */
#include <algorithm>
#include <memory>

#include "Ratio.h"
#include "engine/render/PicturePainter.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/UnseenDisplay.h"
#include "engine/render/Window.h"
#include "engine/scene/Component.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

// A page as menus have it: a background, 300 pictures of which half are cut into nine parts, and 150 texts.
class Page {
public:
    // The scale follows from the width alone, so the height must be 9/16 of it for the page to
    // fit: 1280 gives 2/3, and 1080 units become 720 pixels.
    Page(int width, int height) : _painter(width, height), _scale(static_cast<float>(width) / 1920) {
        for (int i = 0; i < 60; ++i) _pictures.push_back(std::make_unique<Texture>(Round(120, 90)));
    }

    void DrawBackground() {
        Add(_painter, _background, {0, 0, 1920, 1080}, {0, 0, 1, 1});
        _painter.Flush();
        _painter.Read();
    }

    void Draw(std::uint8_t alpha) {
        DrawOn(_painter, alpha);
        _painter.Flush();
        _painter.Read();
    }

    // Makes 3,041 draws: the background, 150 whole pictures, 150 times nine parts, and 1,540
    // glyphs. The order matters, as later ones lie over earlier ones.
    void DrawOn(Painter& painter, std::uint8_t alpha) {
        _color.a = alpha;
        Add(painter, _background, {0, 0, 1920, 1080}, {0, 0, 1, 1});
        for (int i = 0; i < 300; ++i) {
            // 60 textures serve 300 pictures, five times each. As 60 is even, a texture is either
            // always cut or always drawn whole.
            const Texture& texture = *_pictures[i % _pictures.size()];
            // Twenty in a row, 95 units apart and 70 below each other. That is less than their
            // size, so neighbours overlap and have to be blended.
            const Vector2 corner{static_cast<float>(i % 20) * 95, static_cast<float>(i / 20) * 70};
            if (i % 2) {
                Add(painter, texture, {corner.x, corner.y, 120, 90}, {0, 0, 1, 1});
            } else {
                AddSliced(painter, texture, {corner.x, corner.y, 160, 110});
            }
        }
        for (int i = 0; i < 1540; ++i) {
            // Picks a cell of a grid of 32 x 32: glyph 40 takes column 8 and row 9. Since 32 and
            // 31 have no common divisor, a cell comes again only after 992 glyphs.
            const float column = static_cast<float>(i % 32) / 32, row = static_cast<float>(i % 31) / 32;
            Add(painter, _glyphs, {static_cast<float>(i % 77) * 24, static_cast<float>(i / 77) * 50, 24, 24},
                {column, row, 1.0f / 32, 1.0f / 32});
        }
    }

private:
    static Pixels Opaque(int width, int height) {
        Pixels pixels(width, height);
        std::ranges::fill(pixels.data, 255);
        return pixels;
    }
    static Pixels Round(int width, int height) {
        Pixels pixels(width, height);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                const float dx = 2.0f * static_cast<float>(x) / static_cast<float>(width) - 1;
                const float dy = 2.0f * static_cast<float>(y) / static_cast<float>(height) - 1;
                std::uint8_t* p = pixels.At(x, y);
                p[0] = p[1] = static_cast<std::uint8_t>(x), p[2] = 90;
                // Opaque inside the ellipse that touches the edges, and clear outside. For a width
                // of 120, x = 0 gives dx = -1 and x = 60 gives 0.
                p[3] = dx * dx + dy * dy < 1 ? 255 : 0;
            }
        }
        return pixels;
    }

    void Add(Painter& painter, const Texture& texture, const Rect& place, const Rect& uv) {
        const Vector2 p = place.Min() * _scale, q = place.Max() * _scale, s = uv.Min(), t = uv.Max();
        // The corners go around the rectangle, beginning at its smallest x and y, and the indices
        // make two triangles that share the diagonal from p to q. Only places are scaled; texture
        // coordinates stay between 0 and 1.
        const ScreenVertex corners[] = {
            {p, _color, s}, {{p.x, q.y}, _color, {s.x, t.y}}, {q, _color, t}, {{q.x, p.y}, _color, {t.x, s.y}}};
        static constexpr std::uint32_t kIndices[] = {0, 1, 2, 2, 3, 0};
        painter.Draw(&texture, corners, kIndices);
    }
    void AddSliced(Painter& painter, const Texture& texture, const Rect& place) {
        // The borders keep their 30 units and the middle stretches: a width of 160 is cut at 30
        // and 130. In the texture of 120 x 90 a quarter of the width and a third of the height are
        // 30 pixels too, so the corners aren't distorted.
        const float x[] = {0, 30, place.width - 30, place.width}, y[] = {0, 30, place.height - 30, place.height};
        constexpr float kU[] = {0, 0.25f, 0.75f, 1}, kV[] = {0, 1.0f / 3, 2.0f / 3, 1};
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 3; ++column) {
                Add(painter, texture,
                    Rect::FromCorners(place.Min() + Vector2{x[column], y[row]},
                                      place.Min() + Vector2{x[column + 1], y[row + 1]}),
                    Rect::FromCorners({kU[column], kV[row]}, {kU[column + 1], kV[row + 1]}));
            }
        }
    }

    PicturePainter _painter;
    float _scale;
    Color32 _color;
    const Texture _background{Opaque(1920, 1080)}, _glyphs{Round(512, 512)};
    std::vector<std::unique_ptr<Texture>> _pictures;
};

// Lies over all of a screen, and is never the same as just before.
struct Shown : Component, IOverlay {
    // Not owned. It has to be set before the first frame, since drawing uses it without a check.
    Page* page = nullptr;
    std::uint8_t alpha = 200;

    std::optional<std::pair<int, int>> OverlayOrder() const override { return std::pair(0, 0); }
    // Counts from 201 to 250, then starts again at 200, so two draws in a row always differ.
    void DrawOverlay(Painter& painter) override { page->DrawOn(painter, alpha = alpha < 250 ? alpha + 1 : 200); }
};

}  // namespace

// A whole page against its background alone: drawn as it is, larger, and while it fades.
RATIO(page_720) {
    Page page(1280, 720);
    return CostRatio([&] { page.Draw(255); }, [&] { page.DrawBackground(); });
}

RATIO(page_1080) {
    Page page(1920, 1080);
    return CostRatio([&] { page.Draw(255); }, [&] { page.DrawBackground(); });
}

RATIO(page_720_fading) {
    Page page(1280, 720);
    return CostRatio([&] { page.Draw(128); }, [&] { page.DrawBackground(); });
}

// What it costs to draw a page in a window, against drawing it in memory: at most 1.5.
RATIO(page_in_window) {
    // Comes first, so that it is there before the window opens and goes after it.
    const UnseenDisplay display("1280x720");
    TestApp app([](Registry& classes) { classes.Add<Shown>(); });
    Page page(1280, 720);
    app.Create("page")->AddComponent<Shown>()->page = &page;
    app.Install<Window>(std::make_unique<Window>(app, "page", 1280, 720));
    auto& rendering = app.Part<RenderSystem>();
    PicturePainter memory(1280, 720);
    return CostRatio([&] { app.Frames(1); },
                     [&] {
                         rendering.Draw(memory);
                         memory.Finish();
                     });
}
