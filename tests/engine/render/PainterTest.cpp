#include <SDL2/SDL_render.h>
#include <SDL2/SDL_stdinc.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

#include "Drawn.h"
#include "engine/core/Error.h"
#include "engine/render/Blending.h"
#include "engine/render/PictureFile.h"
#include "engine/render/PicturePainter.h"
#include "engine/render/Pictures.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using namespace Drawn;

namespace {

// Red above, blue below; the left column green.
Pixels Marked(int side) {
    Pixels pixels = Plain(side, side, kRed);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            Fill(pixels, x, y, x == 0 ? kGreen : y < side / 2 ? kRed : kBlue);
        }
    }
    return pixels;
}

constexpr std::uint32_t kQuad[] = {0, 1, 2, 2, 3, 0};

struct QuadOptions {
    Color32 color;
    Rect uv{0, 0, 1, 1};
    float turn = 0;  // degrees about its centre
    Blend blend = Blend::Normal;
};

void DrawQuad(Painter& painter, const Texture* texture, const Rect& place, const QuadOptions& options = {}) {
    const float angle = options.turn * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
    const auto corner = [&](float x, float y) {
        const Vector2 d = Vector2{x * place.width, y * place.height} - place.Size() / 2;
        return ScreenVertex{place.Centre() + Vector2{d.x * c - d.y * s, d.x * s + d.y * c}, options.color,
                            options.uv.Min() + Vector2{x, y} * options.uv.Size()};
    };
    const ScreenVertex corners[] = {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
    painter.Draw(texture, corners, kQuad, options.blend);
}

TEST(Painter, PicturesStandUprightFromWhicheverCornerTheyBegin) {
    PicturePainter painter(64, 64);
    const Texture texture(Marked(8));
    ScreenVertex corners[] = {
        {{8, 16}, {}, {0, 0}}, {{8, 24}, {}, {0, 1}}, {{16, 24}, {}, {1, 1}}, {{16, 16}, {}, {1, 0}}};
    for (int first = 0; first < 4; ++first) {
        painter.Clear(Color(0, 0, 0, 1));
        painter.Draw(&texture, corners, kQuad);
        const Pixels picture = painter.Read();
        EXPECT_EQ(At(picture, 7, 20), kBlack) << first;
        EXPECT_EQ(At(picture, 8, 16), kGreen) << first;
        EXPECT_EQ(At(picture, 9, 23), kRed) << first;
        EXPECT_EQ(At(picture, 15, 16), kBlue) << first;
        EXPECT_EQ(At(picture, 16, 16), kBlack) << first;
        std::rotate(corners, corners + 1, corners + 4);
    }
    // Mirrored and turned by a quarter.
    painter.Clear(Color(0, 0, 0, 1));
    DrawQuad(painter, &texture, {24, 16, -8, 8});
    DrawQuad(painter, &texture, {32, 16, 8, 8}, {.turn = 90});
    const Pixels picture = painter.Read();
    EXPECT_EQ(At(picture, 23, 20), kGreen);
    EXPECT_EQ(At(picture, 17, 22), kRed);
    EXPECT_EQ(At(picture, 36, 16), kGreen);
    EXPECT_EQ(At(picture, 33, 20), kRed);
    EXPECT_EQ(At(picture, 38, 20), kBlue);
}

TEST(Painter, NeighboursMeetWhereverTheyLie) {
    PicturePainter painter(64, 64);
    const Texture white(Plain(16, 16, kWhite));
    for (const float shift : {0.0f, 0.3f, 0.5f, 0.7f}) {
        painter.Clear(Color(0, 0, 0, 1));
        for (int i = 0; i < 8; ++i) {
            DrawQuad(painter, &white, {4 + shift + 5.3f * static_cast<float>(i), 10, 5.3f, 5.3f});
        }
        const Pixels picture = painter.Read();
        for (int x = 6; x < 45; ++x) ASSERT_EQ(At(picture, x, 12), kWhite) << shift << " at " << x;
    }
}

// SDL's software renderer crashes on a turned background unless it is cut.
TEST(Painter, LargeTurnedPicturesAreDrawnWhole) {
    PicturePainter painter(1920, 1080);
    Pixels pixels(1920, 1080);
    const auto colorAt = [](float x, float y) {
        return Color32(static_cast<std::uint8_t>(x * 255 / 1920), static_cast<std::uint8_t>(y * 255 / 1080), 0);
    };
    for (int y = 0; y < 1080; ++y) {
        for (int x = 0; x < 1920; ++x) {
            Fill(pixels, x, 1079 - y, colorAt(static_cast<float>(x), static_cast<float>(y)));
        }
    }
    const Texture background(std::move(pixels));
    constexpr float kTurn = 7, kAngle = kTurn * 3.14159265f / 180;
    DrawQuad(painter, &background, {0, 0, 1920, 1080}, {.turn = kTurn});
    Pixels picture = painter.Read();
    for (int y = 150; y < 930; y += 13) {
        for (int x = 150; x < 1770; x += 13) {
            const Vector2 d = Vector2{static_cast<float>(x), static_cast<float>(y)} - Vector2{960, 540};
            const Color32 expected = colorAt(960 + d.x * std::cos(kAngle) + d.y * std::sin(kAngle),
                                             540 - d.x * std::sin(kAngle) + d.y * std::cos(kAngle));
            ASSERT_LE(Distance(At(picture, x, y), expected), 2) << x << ", " << y;
        }
    }

    // Far beyond the picture, and where there is no place at all.
    const Texture white(Plain(2048, 2048, kWhite));
    DrawQuad(painter, &white, {-4e6f, -4e6f, 8e6f, 8e6f}, {.turn = 30});
    picture = painter.Read();
    EXPECT_TRUE(std::ranges::all_of(picture.data, [](std::uint8_t value) { return value == 255; }));
    painter.Clear(Color(0, 0, 0, 1));
    DrawQuad(painter, &white, {-4e6f, -4e6f, 8e6f, 8e6f});
    DrawQuad(painter, &white, {NAN, 0, 10, 10});
    DrawQuad(painter, &white, {0, 0, INFINITY, 10}, {.turn = 3});
    picture = painter.Read();
    EXPECT_TRUE(std::ranges::all_of(picture.data, [](std::uint8_t value) { return value == 255; }));
}

TEST(Painter, TurnedPicturesHaveSmoothEdges) {
    PicturePainter painter(400, 400);
    // As far from a rectangle, in pixels, as a camera that looks down makes it.
    for (const auto& [side, uneven] : {std::pair(200.0f, 0.0f), {200.0f, 2.0f}, {1000.0f, 0.0f}, {1000.0f, 3.0f}}) {
        const Texture white(Plain(static_cast<int>(side), static_cast<int>(side), kWhite));
        painter.Clear(Color(0, 0, 0, 1));
        const Vector2 across = Vector2{0.94f, 0.34f} * side, up{-across.y, across.x};
        const Vector2 first = Vector2{150, 200} - up * 0.5f;
        const ScreenVertex corners[] = {{first, kWhite, {0, 0}},
                                        {first + up, kWhite, {0, 1}},
                                        {first + across + up + Vector2{uneven, 0}, kWhite, {1, 1}},
                                        {first + across, kWhite, {1, 0}}};
        painter.Draw(&white, corners, kQuad);
        const Pixels picture = painter.Read();
        int smooth = 0;
        for (int y = 150; y < 250; ++y) {
            int x = 0;
            while (At(picture, x, y) == kBlack) ++x;
            smooth += At(picture, x, y) != kWhite;
            EXPECT_EQ(At(picture, x + 2, y), kWhite) << side << ": " << x << ", " << y;
        }
        EXPECT_GT(smooth, 90) << side << ", " << uneven;
    }
}

TEST(Painter, ColoursBetweenCornersAreSpread) {
    PicturePainter painter(200, 200);
    const Texture white(Plain(50, 50, kWhite));
    for (const Texture* texture : {static_cast<const Texture*>(nullptr), &white}) {
        painter.Clear(Color(0, 0, 0, 1));
        const ScreenVertex corners[] = {
            {{0, 0}, kBlack, {0, 0}}, {{0, 200}, kRed, {0, 1}}, {{200, 200}, kRed, {1, 1}}, {{200, 0}, kBlack, {1, 0}}};
        painter.Draw(texture, corners, kQuad);
        const Pixels picture = painter.Read();
        for (const int y : {10, 50, 100, 150, 190}) {
            EXPECT_LE(Distance(At(picture, 100, y), Color32(static_cast<std::uint8_t>(y * 255 / 200), 0, 0)), 8) << y;
        }
    }
}

TEST(Painter, TexturesRepeat) {
    PicturePainter painter(64, 64);
    const Texture texture(Marked(8));
    for (const float turn : {0.0f, 180.0f}) {
        painter.Clear(Color(0, 0, 0, 1));
        DrawQuad(painter, &texture, {0, 0, 32, 16}, {.uv = {-1, 0.5f, 4, 2}, .turn = turn});
        const Pixels picture = painter.Read();
        for (int tile = 0; tile < 4; ++tile) {
            const int left = tile * 8, last = left + 7;
            EXPECT_EQ(At(picture, turn == 0 ? left : last, 8), kGreen) << tile;
            EXPECT_EQ(At(picture, left + 4, turn == 0 ? 2 : 13), kRed) << tile;
            EXPECT_EQ(At(picture, left + 4, turn == 0 ? 6 : 9), kBlue) << tile;
        }
    }
    // Any triangle, and more often than can be seen.
    DrawQuad(painter, &texture, {0, 0, 64, 64}, {.uv = {0, 0, 3, 3}, .turn = 20});
    DrawQuad(painter, &texture, {0, 0, 64, 64}, {.uv = {0, 0, 1e9f, 1e9f}, .turn = 20});
    DrawQuad(painter, &texture, {0, 0, 64, 64}, {.uv = {0, 0, 1e9f, 1e9f}});
    // So far out that no number follows the last one.
    DrawQuad(painter, &texture, {0, 0, 64, 64}, {.uv = {3e7f, 3e7f, 8, 8}, .turn = 20});
    DrawQuad(painter, &texture, {0, 0, 64, 64}, {.uv = {3e7f, 3e7f, 8, 8}});
    painter.Read();
}

TEST(Painter, ClipsNestAndBlendsDiffer) {
    PicturePainter painter(32, 32);
    {
        const ClipScope outer(painter, {4, 4, 20, 20});
        const ClipScope inner(painter, {10, 0, 100, 8});
        painter.Clear(Color(0, 0, 1, 1));
    }
    DrawQuad(painter, nullptr, {10, 4, 4, 4}, {.color = {255, 0, 0, 128}});
    DrawQuad(painter, nullptr, {14, 4, 4, 4}, {.color = {255, 0, 0, 128}, .blend = Blend::Add});
    const Pixels picture = painter.Read();
    EXPECT_EQ(At(picture, 9, 5), kBlack);
    EXPECT_EQ(At(picture, 20, 3), kBlack);
    EXPECT_EQ(At(picture, 20, 8), kBlack);
    EXPECT_EQ(At(picture, 23, 7), kBlue);
    EXPECT_EQ(At(picture, 24, 7), kBlack);
    EXPECT_LE(Distance(At(picture, 11, 5), {128, 0, 127}), 2);
    EXPECT_LE(Distance(At(picture, 15, 5), {128, 0, 255}), 2);
}

// What nobody can see isn't drawn; what can be seen must be.
TEST(Painter, OnlyWhatCoversTheScreenHidesAllBelow) {
    TestApp app;
    PicturePainter painter(64, 64);
    const Rect all{0, 0, 64, 64};
    Pixels pixels = Plain(1100, 1100, kBlue);
    const Texture whole(std::make_shared<PictureFile>("whole", BakePicture(pixels)));
    for (int y = 500; y < 600; ++y) std::fill_n(pixels.At(500, y), 400, std::uint8_t(0));
    const Texture torn(std::make_shared<PictureFile>("torn", BakePicture(pixels)));
    const auto drawn = [&](auto cover) {
        painter.Clear(Color(0, 0, 0, 1));
        DrawQuad(painter, nullptr, all, {.color = kRed});
        cover();
        DrawQuad(painter, nullptr, {0, 0, 4, 4}, {.color = kGreen});
        const Pixels picture = painter.Read();
        EXPECT_EQ(At(picture, 2, 2), kGreen);
        return At(picture, 32, 32);
    };
    EXPECT_EQ(drawn([&] { DrawQuad(painter, &whole, all); }), kBlue);
    EXPECT_EQ(drawn([&] { DrawQuad(painter, &torn, all); }), kRed);
    EXPECT_EQ(drawn([&] { DrawQuad(painter, &whole, all, {.color = {255, 255, 255, 0}}); }), kRed);
    EXPECT_EQ(drawn([&] { DrawQuad(painter, &whole, {0, 0, 64, 30}); }), kRed);
    EXPECT_EQ(drawn([&] {
                  const ClipScope clip(painter, {0, 0, 20, 64});
                  DrawQuad(painter, &whole, all);
              }),
              kRed);
    EXPECT_EQ(drawn([&] {
                  {
                      const ClipScope clip(painter, {0, 0, 20, 64});
                  }
                  DrawQuad(painter, &whole, all);
              }),
              kBlue);
}

// What a window draws again and again is kept in its size, which nobody may see: not when its picture changes, either.
TEST(Painter, FramesThatAreTheSameLookTheSame) {
    PicturePainter painter(200, 200);
    painter.SetWaits(false);
    Pixels many(150, 90);
    for (int y = 0; y < many.height; ++y) {
        for (int x = 0; x < many.width; ++x) {
            const auto step = [](int value) { return static_cast<std::uint8_t>(value); };
            Fill(many, x, y, {step(x), step(2 * y), step(x + y), step(255 - x / 2)});
        }
    }
    Texture texture(many);
    const auto draw = [&](PicturePainter& painter) {
        painter.Clear(Color(0.3f, 0.6f, 0.1f, 1));
        DrawQuad(painter, &texture, {5, 3, 100, 71});
        DrawQuad(painter, &texture, {-40, 60, 90, 90}, {.color = {255, 120, 0, 160}});
        DrawQuad(painter, &texture, {100, 90, 77, 80}, {.uv = {1, 0, -1, 1}});
        DrawQuad(painter, &texture, {10, 120, 60, 70}, {.uv = {0.2f, 0.9f, 0.5f, -0.6f}, .blend = Blend::Add});
        DrawQuad(painter, &texture, {110, 10, 40, 60}, {.turn = 90});
        return painter.Read();
    };
    const auto isLike = [](const Pixels& a, const Pixels& b) {
        return std::ranges::equal(a.data, b.data, [](int x, int y) { return std::abs(x - y) <= 6; });
    };
    const Pixels first = draw(painter);
    for (int frame = 0; frame < 6; ++frame) ASSERT_TRUE(isLike(draw(painter), first)) << frame;
    texture.Write(0, 0, Plain(150, 90, kRed));
    PicturePainter fresh(200, 200);
    EXPECT_TRUE(isLike(draw(painter), draw(fresh)));
}

// Whatever the size of the page on which they lie.
TEST(Painter, PicturesAreDrawnToTheirLastPixel) {
    PicturePainter painter(700, 100);
    for (const int width : {511, 600, 661, 689, 699}) {
        Pixels pixels = Plain(width, 60, kRed);
        for (int y = 0; y < 60; ++y) Fill(pixels, 0, y, kBlue), Fill(pixels, width - 1, y, kGreen);
        const Texture texture(pixels);
        const Rect place{1, 1, static_cast<float>(width), 60};
        for (const bool isMirrored : {false, true}) {
            painter.Clear(Color(0, 0, 0, 1));
            DrawQuad(painter, &texture, place, {.uv = isMirrored ? Rect{1, 0, -1, 1} : Rect{0, 0, 1, 1}});
            const Pixels picture = painter.Read();
            EXPECT_EQ(At(picture, 1, 30), isMirrored ? kGreen : kBlue) << width;
            EXPECT_EQ(At(picture, width, 30), isMirrored ? kBlue : kGreen) << width;
            EXPECT_EQ(At(picture, width - 1, 30), kRed) << width;
        }
    }
}

TEST(Painter, PicturesTurnedByAQuarterAreSmooth) {
    PicturePainter painter(64, 64);
    Pixels pixels = Plain(80, 80, kWhite);
    for (int y = 0; y < 80; y += 2) {
        for (int x = 0; x < 80; ++x) Fill(pixels, x, y, kBlack);
    }
    const Texture stripes(pixels);
    for (const float turn : {90, 270}) {
        painter.Clear(Color(0, 0, 0, 1));
        DrawQuad(painter, &stripes, {12, 12, 40, 40}, {.turn = turn});
        const Pixels picture = painter.Read();
        for (int x = 16; x < 48; ++x) EXPECT_LE(Distance(At(picture, x, 32), {128, 128, 128}), 40) << turn << " " << x;
    }
}

TEST(Painter, SendsOnlyWhatChanged) {
    PicturePainter painter(64, 64);
    Texture page(Plain(32, 32, kBlack));
    const auto draw = [&] {
        DrawQuad(painter, &page, {0, 0, 32, 32});
        return painter.Read();
    };
    draw();
    EXPECT_EQ(painter.Uploads(), 1);
    draw();
    EXPECT_EQ(painter.Uploads(), 1);
    page.Write(30, 0, Plain(4, 4, kRed));
    page.Write(0, 30, Plain(4, 4, kRed));
    const PixelArea changed = page.ChangedSince(page.Version() - 1);
    EXPECT_EQ(changed.x + changed.width, 4);
    EXPECT_EQ(changed.y + changed.height, 32);
    Pixels picture = draw();
    EXPECT_EQ(painter.Uploads(), 2);
    EXPECT_EQ(At(picture, 31, 31), kRed);
    EXPECT_EQ(At(picture, 0, 1), kRed);
    EXPECT_EQ(At(picture, 32, 31), kBlack);
    page.Replace(Plain(16, 16, kBlue));
    picture = draw();
    EXPECT_EQ(At(picture, 31, 31), kBlue);
}

// Pictures come and go for a whole evening: their room is used again, and what still lives stays right.
TEST(Painter, AtlasMakesRoom) {
    PicturePainter painter(64, 64);
    const Texture kept(Plain(20, 20, kRed));
    for (int round = 0; round < 30; ++round) {
        std::vector<std::unique_ptr<Texture>> passing;
        for (int i = 0; i < 10; ++i) {
            passing.push_back(std::make_unique<Texture>(Plain(700, 100 + 40 * i, kGreen)));
            DrawQuad(painter, passing.back().get(), {0, 0, 32, 32});
        }
        DrawQuad(painter, &kept, {32, 32, 20, 20});
    }
    const Pixels picture = painter.Read();
    EXPECT_EQ(At(picture, 40, 40), kRed);
    EXPECT_EQ(At(picture, 20, 20), kGreen);
}

// Whoever stays isn't sent again with all others because somebody went.
TEST(Painter, AtlasLeavesAloneWhatIsStillShown) {
    PicturePainter painter(64, 64);
    const auto many = [](int count, int side) {
        std::vector<std::unique_ptr<Texture>> textures;
        for (int i = 0; i < count; ++i) textures.push_back(std::make_unique<Texture>(Plain(side, side, kRed)));
        return textures;
    };
    const auto show = [&](const auto& textures) {
        for (const auto& texture : textures) DrawQuad(painter, texture.get(), {0, 0, 32, 32});
    };
    const auto kept = many(40, 100);
    show(kept);
    for (int round = 0; round < 10; ++round) {
        const int before = painter.Uploads();
        const auto passing = many(20, 300);
        show(passing);
        show(kept);
        EXPECT_EQ(painter.Uploads() - before, 20) << round;
    }
}

TEST(PictureMemory, WhatSdlDropsIsItsOwnAgain) {
    SdlPainter::Prepare();
    constexpr std::size_t kSize = 3 << 20;
    void* const first = SDL_malloc(kSize);
    void* const second = SDL_malloc(kSize);
    EXPECT_NE(first, second);
    std::memset(first, 7, kSize);
    SDL_free(second);
    EXPECT_EQ(SDL_malloc(kSize / 2), second);
    auto* const larger = static_cast<std::uint8_t*>(SDL_realloc(first, 2 * kSize));
    EXPECT_TRUE(std::all_of(larger, larger + kSize, [](std::uint8_t value) { return value == 7; }));
    SDL_free(second);
    SDL_free(larger);
}

TEST(Painter, TexturesAndPaintersMayEndInAnyOrder) {
    auto texture = std::make_unique<Texture>(Plain(8, 8, kRed));
    auto first = std::make_unique<PicturePainter>(16, 16);
    PicturePainter second(16, 16);
    DrawQuad(*first, texture.get(), {0, 0, 16, 16});
    DrawQuad(second, texture.get(), {0, 0, 16, 16});
    first.reset();
    texture.reset();
    EXPECT_EQ(At(second.Read(), 5, 5), kRed);
}

// A shadow ends in pixels that are all but clear, and black.
TEST(Painter, WhatHardlyShowsHasTheColoursBesideIt) {
    for (const auto& [alpha, red] : {std::pair{0, 255}, {1, 255}, {40, 0}}) {
        Pixels pixels = Plain(2, 1, kRed);
        const std::uint8_t black[] = {0, 0, 0, static_cast<std::uint8_t>(alpha)};
        std::ranges::copy(black, pixels.At(0, 0));
        SpreadColors(pixels);
        EXPECT_EQ(pixels.At(0, 0)[0], red) << alpha;
        EXPECT_EQ(pixels.At(0, 0)[3], alpha);
    }
}

TEST(Painter, TexturesAreReadAsOftenAsTheyAreNeeded) {
    TestApp app;
    const Texture texture(std::make_shared<PictureFile>("good", BakePicture(Marked(9))));
    EXPECT_EQ(texture.Width(), 9);
    for (int i = 0; i < 2; ++i) {
        PicturePainter painter(9, 9);
        DrawQuad(painter, &texture, {0, 0, 9, 9});
        EXPECT_EQ(painter.Read().data, Marked(9).data);
    }
    EXPECT_EQ(texture.Content().data, Marked(9).data);

    const std::string whole = BakePicture(Plain(64, 64, kRed));
    const Texture broken(std::make_shared<PictureFile>("art/torn", whole.substr(0, whole.size() - 1)));
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(broken.Content().data, Pixels(64, 64).data);
        broken.LetGo();
    }
    const auto errors = app.Logged(LogLevel::Error);
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("art/torn"), std::string::npos) << errors[0];
}

// In a window nothing waits for a worker; a picture that is asked for is complete.
TEST(Painter, FramesGoOnWhileTexturesAreRead) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 9, 9, 32, SDL_PIXELFORMAT_RGBA32);
    {
        SdlPainter window(SDL_CreateSoftwareRenderer(surface));
        const Texture texture(std::make_shared<PictureFile>("plain", BakePicture(Plain(9, 9, kRed))));
        const auto shown = [&] {
            window.Clear({0, 0, 0, 1});
            DrawQuad(window, &texture, {0, 0, 9, 9});
            window.Flush();
            SDL_RenderFlush(window.Renderer());
            return static_cast<const std::uint8_t*>(surface->pixels)[4 * surface->pitch + 16];  // red, in the middle
        };
        texture.File()->Ask();
        EXPECT_EQ(shown(), 0);
        texture.File()->ReadAhead();
        EXPECT_EQ(shown(), 255);

        const Texture asked(std::make_shared<PictureFile>("plain", BakePicture(Plain(9, 9, kRed))));
        asked.File()->Ask();
        PicturePainter picture(9, 9);
        DrawQuad(picture, &asked, {0, 0, 9, 9});
        EXPECT_EQ(At(picture.Read(), 4, 4), kRed);
    }
    SDL_FreeSurface(surface);
}

// What the painter puts into memory by itself, against SDL, which doesn't know of that memory.
TEST(Painter, DrawsInMemoryAsSdlDoes) {
    Pixels noise(37, 23);
    unsigned last = 1;
    for (std::uint8_t& byte : noise.data) byte = static_cast<std::uint8_t>((last = last * 1664525 + 1013904223) >> 24);
    for (std::size_t i = 3; i < noise.data.size(); i += 20) noise.data[i] = i % 8 < 4 ? 0 : 255;
    const Texture texture(noise);
    for (const std::uint32_t format : {SDL_PIXELFORMAT_XBGR8888, SDL_PIXELFORMAT_XRGB8888}) {
        const auto drawn = [&](bool isKnown) {
            SDL_Surface* const memory = SDL_CreateRGBSurfaceWithFormat(0, 61, 40, 32, format);
            Pixels seen(61, 40);
            {
                SdlPainter painter(SDL_CreateSoftwareRenderer(memory), isKnown ? memory : nullptr);
                painter.Clear({0.2f, 0.5f, 0.9f, 1});
                DrawQuad(painter, &texture, {-5, 3, 37, 23});
                DrawQuad(painter, &texture, {10, 7, 37, 23}, {.color = {90, 200, 255, 180}});
                DrawQuad(painter, &texture, {33, 30, 37, 23}, {.color = {255, 90, 200, 99}, .blend = Blend::Add});
                DrawQuad(painter, nullptr, {3, 20, 41, 99}, {.color = {38, 12, 54, 153}});
                const ClipScope clip(painter, {20, 5, 15, 31});
                DrawQuad(painter, &texture, {1, 9, 37, 23});
                DrawQuad(painter, nullptr, {-1e9f, 10, 2e9f, 3}, {.color = {250, 240, 20}});
                painter.Flush();
                SDL_RenderReadPixels(painter.Renderer(), nullptr, SDL_PIXELFORMAT_RGBA32, seen.data.data(), 4 * 61);
            }
            SDL_FreeSurface(memory);
            return seen;
        };
        const Pixels direct = drawn(true), bySdl = drawn(false);
        int distance = 0;
        for (int y = 0; y < 40; ++y) {
            for (int x = 0; x < 61; ++x) distance = std::max(distance, Distance(At(direct, x, y), At(bySdl, x, y)));
        }
        EXPECT_LE(distance, 6) << SDL_GetPixelFormatName(format);
        EXPECT_EQ(At(direct, 25, 11), Color32(250, 240, 20));
    }
}

// Against a painter that draws everything.
TEST(Painter, DrawsOnlyWhatHasChanged) {
    constexpr int kWidth = 400, kHeight = 300;
    struct Memory {
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, kWidth, kHeight, 32, SDL_PIXELFORMAT_XRGB8888);
        SdlPainter painter{SDL_CreateSoftwareRenderer(surface), surface};
        std::string_view Seen() const {
            return {static_cast<const char*>(surface->pixels), std::size_t(4) * kWidth * kHeight};
        }
    } changes, whole;
    unsigned last = 1;
    const auto any = [&](int below) { return static_cast<int>((last = last * 1664525 + 1013904223) >> 16) % below; };
    Pixels noise(60, 40);
    std::ranges::generate(noise.data, [&] { return static_cast<std::uint8_t>(any(256)); });
    Texture small(noise);
    // Alone on its page; the next one may get the same memory.
    auto large = std::make_unique<Texture>(Plain(600, 10, kGreen));

    struct Thing {
        Rect place;
        QuadOptions options;
        int texture;
        bool isMasked;
    };
    const auto textureOf = [&](const Thing& thing) {
        return thing.texture == 0 ? nullptr : thing.texture == 1 ? large.get() : &small;
    };
    const auto anything = [&] {
        const float side = static_cast<float>(any(70));
        return Thing{{static_cast<float>(any(500) - 50), static_cast<float>(any(400) - 50), 9 + side, 60 - side / 2},
                     {.color = {200, 255, 90, static_cast<std::uint8_t>(any(256))},
                      .turn = any(3) > 0 ? 0 : static_cast<float>(any(360)),
                      .blend = any(4) > 0 ? Blend::Normal : Blend::Add},
                     any(4) == 0   ? 0
                     : any(4) == 0 ? 1
                                   : 2,
                     any(5) == 0};
    };
    std::vector<Thing> things(30);
    std::ranges::generate(things, anything);
    int drawn = 0;
    for (int frame = 0; frame < 200; ++frame) {
        const bool isQuiet = frame % 10 == 9;
        if (!isQuiet) things[static_cast<std::size_t>(any(30))] = anything();
        if (frame % 40 == 20) std::rotate(things.begin(), things.begin() + any(30), things.end());
        if (frame % 50 == 5) {
            std::ranges::generate(noise.data, [&] { return static_cast<std::uint8_t>(any(256)); });
            small.Replace(noise);
        }
        if (frame % 50 == 30) {
            large.reset();
            large = std::make_unique<Texture>(Plain(600, 10, frame == 30 ? kRed : kBlue));
        }
        for (SdlPainter* painter : {&changes.painter, &whole.painter}) {
            painter->Clear({0.2f, 0.3f, 0.4f, 1});
            for (const Thing& thing : things) {
                const ClipScope clip(*painter, thing.isMasked ? Rect{100, 80, 150, 90} : Rect{0, 0, kWidth, kHeight});
                DrawQuad(*painter, textureOf(thing), thing.place, thing.options);
            }
        }
        const auto areas = changes.painter.FlushChanges();
        SDL_RenderFlush(changes.painter.Renderer());
        whole.painter.Flush();
        SDL_RenderFlush(whole.painter.Renderer());
        ASSERT_TRUE(changes.Seen() == whole.Seen()) << "frame " << frame;
        if (areas) ++drawn;
        if (isQuiet) EXPECT_TRUE(areas && areas->empty()) << "frame " << frame;
    }
    EXPECT_GT(drawn, 150);
    for (Memory* memory : {&changes, &whole}) SDL_FreeSurface(memory->surface);
}

// A window that isn't drawn in its own size: wherever it is brought there piece by piece, no seam shows.
TEST(Painter, PiecesOfAnotherSizeMeet) {
    constexpr std::uint32_t kFormat = SDL_PIXELFORMAT_XRGB8888;
    SDL_Surface* const from = SDL_CreateRGBSurfaceWithFormat(0, 64, 36, 32, kFormat);
    for (const auto& [width, height] : {std::pair(128, 72), {173, 91}, {64, 50}, {41, 30}, {1, 1}}) {
        SDL_Surface* const whole = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, kFormat);
        SDL_Surface* const pieces = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, kFormat);
        const auto pixel = [](const SDL_Surface* surface, int x, int y) -> std::uint32_t& {
            return static_cast<std::uint32_t*>(surface->pixels)[y * surface->pitch / 4 + x];
        };
        for (int y = 0; y < 36; ++y) {
            for (int x = 0; x < 64; ++x) pixel(from, x, y) = x < 32 ? 0xFF0000 : y < 18 ? 0x00FF00 : 0x0000FF;
        }
        Stretch(*from, *whole, {0, 0, width, height});
        std::memcpy(pieces->pixels, whole->pixels, std::size_t(4) * width * height);
        if (width > 1) EXPECT_EQ(pixel(whole, 0, 0), 0xFF0000u);
        if (width > 1) EXPECT_EQ(pixel(whole, width - 1, height - 1), 0x0000FFu);

        const SDL_Rect changed{13, 7, 30, 20};
        SDL_FillRect(from, &changed, 0xFFFFFF);
        Stretch(*from, *whole, {0, 0, width, height});
        Stretch(*from, *pieces, ReachOf(changed, *from, *pieces));
        EXPECT_EQ(std::memcmp(whole->pixels, pieces->pixels, std::size_t(4) * width * height), 0) << width;
        SDL_FreeSurface(whole);
        SDL_FreeSurface(pieces);
    }
    SDL_FreeSurface(from);
}

TEST(Pictures, ComeBackAsTheyWere) {
    Pixels pixels = Marked(9);
    pixels.At(3, 3)[3] = 100;
    EXPECT_EQ(ReadPicture(WritePng(pixels, true)).data, pixels.data);
    EXPECT_EQ(ReadPicture(WritePng(pixels)).At(3, 3)[3], 255);
    EXPECT_EQ(ReadPicture(BakePicture(pixels)).data, pixels.data);
    EXPECT_EQ(SizeOfPicture(BakePicture(Pixels(300, 2))).width, 300);
}

TEST(Pictures, RefusesWhatIsBrokenOrClaimsToBeHuge) {
    const std::string good = WritePng(Marked(9));
    std::string huge = good;
    huge[16] = huge[20] = 0x01;  // 16 million pixels each way
    std::string jpeg = "\xFF\xD8\xFF\xE0";
    jpeg += std::string("\0\x04", 2) + "ab" + std::string("\xFF\xC2\0\x11\x08\xFF\xFF\xFF\xFF\x03", 10);
    std::string baked = BakePicture(Marked(9));
    baked[4] = 0x7F;
    // A piece without a length, behind which other readers go on at once.
    std::string hidden = "\xFF\xD8\xFF\x01";
    hidden += std::string("\xFF\xC0\0\x11\x08\xFF\xFF\xFF\xFF\x03", 10);
    for (const std::string& file : {huge, jpeg, baked, hidden}) {
        try {
            ReadPicture(file);
            ADD_FAILURE() << "it was taken";
        } catch (const Exception& e) {
            EXPECT_NE(std::string(e.what()).find("claims"), std::string::npos) << e.what();
        }
    }
    for (std::size_t length = 0; length + 13 < good.size(); length += 7) {
        EXPECT_THROW(ReadPicture(good.substr(0, length)), Exception) << length;
    }
    EXPECT_THROW(ReadPicture("GIF89a, certainly"), Exception);
    // One that calls itself a small JPEG and is a large drawing.
    EXPECT_THROW(ReadPicture("\xFF\xD8\xFF\xC0\x01\x11\x08\x01\x01\x01\x01\x03"
                             "<svg width='2000' height='2000' xmlns='http://www.w3.org/2000/svg'></svg>"),
                 Exception);
    EXPECT_THROW(ReadPicture(BakePicture(Marked(9)).substr(0, 12)), Exception);
    EXPECT_THROW(ReadPicture(std::string("\xFF\xD8\xFF\xE0\0\0\0\0\0\0\0\0", 12)), Exception);
}

}  // namespace
