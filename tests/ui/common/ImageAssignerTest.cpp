#include "ui/common/ImageAssigner.h"

#include <gtest/gtest.h>

#include "app/Classes.h"
#include "assets/NoAssets.h"
#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Image.h"

namespace {

using namespace Engine;
using namespace Tavrin;
using Omber::BrenvaleAssetType;

// Has every sprite after a frame.
struct Session : NoAssets {
    Tessel::MonadPtr<Slot> LoadAsset(const Dunmore::AssetId&, const std::type_info&) override {
        return Tessel::Monad::Do<Slot>([](Tessel::IReturn<Slot>& result) -> Tessel::Routine {
            co_yield Tessel::NextFrame;
            result.Accept(std::make_shared<AssetSlot>("portrait", std::make_unique<Sprite>()));
        });
    }
};

TEST(ImageAssigner, ShowsASpriteOnceItIsThere) {
    TestApp app{Omber::RegisterGame};
    auto* object = app.Load(R"({"name": "Portrait", "rect": {},
        "components": [{"type": "Image", "color": "#FFFFFF00"}, {"type": "ImageAssigner", "_image": "@"}]})");
    const auto& image = *object->Get<Image>();
    auto& assigner = *object->Get<Omber::Common::CanvasUI::IAssetAssigner>();
    Session session;
    Tessel::Executor executor;

    executor.Add(assigner.AssignAsset(session, BrenvaleAssetType::ItemIconSmall, "bread"));
    executor.Resume(0);
    EXPECT_FALSE(image.IsEnabled());
    executor.Resume(0);
    EXPECT_TRUE(image.IsEnabled());
    EXPECT_EQ(image.Color().a, 1);
    EXPECT_TRUE(image.Sprite());

    assigner.Reset();
    EXPECT_FALSE(image.Sprite());
    executor.Add(assigner.AssignAsset(session, BrenvaleAssetType::ItemIconSmall, "bread"));
    executor.Resume(0);
    Destroy(object);
    executor.Resume(0);
    EXPECT_TRUE(executor.Empty()) << "a list that is gone while its pictures come";
}

}  // namespace
