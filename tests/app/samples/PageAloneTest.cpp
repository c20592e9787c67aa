#include <gtest/gtest.h>

#include "app/Content.h"
#include "app/samples/SamplePages.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Localization.h"
#include "engine/ui/Input.h"

using namespace Engine;

namespace {

TEST(PageAloneTest, RunsItsCodeUntilTheBackKey) {
    TestApp app;
    Tavrin::Omber::OpenContent(app, "content", "build/content");
    const Tavrin::Omber::PageAlone page(app, "widgets");
    app.Run(1);
    app.Tap(FindObject("Widgets/Settings/Rows/Language"));
    app.Tap(FindObject("Cover/List/Option#4"));
    EXPECT_EQ(app.Part<Localization>().Language(), "Chinese (Simplified)");
    app.Press(InputKey::Back);
    app.Run(0.1f);
    EXPECT_TRUE(app.IsQuitting());
    EXPECT_THROW(Tavrin::Omber::PageAlone(app, "nowhere"), Exception);
}

}  // namespace
