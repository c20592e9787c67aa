/*
 * Draws MeshText with a real camera and counts pixels of an exact colour. It also checks that
 * bounds are right without a frame between, and that a steadily growing text doesn't redraw its
 * glyphs for each new size. Rendering happens inside Count, so some calls are made for that alone
 * and their result is dropped.
 */
#include "engine/text/MeshText.h"

#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

// A camera that shows ten units in a hundred pixels, and a text of plain blocks in front of it.
struct MeshTextTest : testing::Test {
    TestApp app;
    Camera* camera = app.Create("camera")->AddComponent<Camera>();
    MeshText* text = app.Create("text")->AddComponent<MeshText>();

    MeshTextTest() {
        camera->Transform().SetPosition({0, 0, -10});
        text->SetText("a");
        text->Change([](TextSettings& settings) { settings.size = 2; });
    }
    // How many pixels have this colour.
    int Count(Color32 color) {
        const Pixels picture = camera->RenderTo(100, 100);
        int count = 0;
        // A pixel is four bytes; the fourth isn't compared.
        for (std::size_t i = 0; i < picture.data.size(); i += 4) {
            const std::uint8_t* p = &picture.data[i];
            count += p[0] == color.r && p[1] == color.g && p[2] == color.b;
        }
        return count;
    }
};

TEST_F(MeshTextTest, IsDrawnPixelByPixelAndFades) {
    // Size 2 is 20 pixels here. A narrow block advances 10 and covers 8 by 14 of them.
    EXPECT_EQ(Count({255, 255, 255}), 8 * 14);
    text->SetText("<color=#FF0000>ab</color>");
    EXPECT_EQ(Count({255, 0, 0}), 2 * 8 * 14);
    text->SetAlpha(0);
    EXPECT_EQ(Count({0, 0, 0}), 100 * 100);
}

TEST_F(MeshTextTest, BoundsAreRightAtOnce) {
    text->SetText("abcd");
    text->Transform().SetPosition({3, 1, 0});
    // The box is given as centre and half size: four characters of one unit make 4 by 2. Anchored
    // at its lower left, the text has its centre at (3+2, 1+1).
    EXPECT_EQ(text->Bounds(), (Box3{{3, 1, 0}, {2, 1, 0}}));
    text->Change([](TextSettings& settings) { settings.alignment = TextAnchor::LowerLeft; });
    EXPECT_EQ(text->Bounds(), (Box3{{5, 2, 0}, {2, 1, 0}}));
}

TEST_F(MeshTextTest, GrowingTakesFewSizes) {
    // A first frame puts the glyph on its page, so its drawing isn't counted below.
    Count({});
    const Texture& page = *text->Layout().Build({}, 10)[0].texture;
    const auto before = page.Version();
    for (int i = 1; i <= 100; ++i) {
        // The text grows from 20.2 to 40 pixels, past twenty whole sizes, but the page may change
        // four times at most.
        text->Transform().SetLocalScale(Vector3(1, 1, 1) * (1 + static_cast<float>(i) * 0.01f));
        Count({});
    }
    EXPECT_LE(page.Version() - before, 4u);
    EXPECT_EQ(Count({255, 255, 255}), 18 * 28);  // at rest it is sharp again
}

}  // namespace
