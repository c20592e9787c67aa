#include "ui/common/ImageAssigner.h"

#include <gtest/gtest.h>

#include "app/Classes.h"
#include "assets/NoAssets.h"
#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
#include "engine/core/Error.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Image.h"

namespace {

using namespace Engine;
using namespace Tavrin;
using Omber::BrenvaleAssetType;

// Has every sprite after a frame, but for "nobody".
struct Session : NoAssets {
    Tessel::MonadPtr<Slot> LoadAsset(const Dunmore::AssetId& id, const std::type_info&) override {
        return std::make_shared<Tessel::BlockMonad<Slot>>(
            [isThere = !id.AssetName.contains("nobody")](Tessel::IReturn<Slot>& result) -> Tessel::Routine {
                co_yield Tessel::NextFrame;
                if (isThere) {
                    result.Accept(std::make_shared<AssetSlot>("portrait", std::make_unique<Sprite>()));
                } else {
                    result.Fail(MakeError("ASSET_NOT_EXISTS"));
                }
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
    executor.Add(assigner.AssignAsset(session, BrenvaleAssetType::ItemIconSmall, "nobody"));
    executor.Resume(0);
    executor.Resume(0);
    EXPECT_TRUE(executor.Empty());
    EXPECT_FALSE(image.IsEnabled());
    EXPECT_THAT(app.Logged(LogLevel::Error), testing::ElementsAre("ASSET_NOT_EXISTS"));

    executor.Add(assigner.AssignAsset(session, BrenvaleAssetType::ItemIconSmall, "bread"));
    executor.Resume(0);
    assigner.Reset();
    executor.Resume(0);
    EXPECT_FALSE(image.Sprite()) << "nobody waits for it any more";

    executor.Add(assigner.AssignAsset(session, BrenvaleAssetType::ItemIconSmall, "bread"));
    executor.Resume(0);
    Destroy(object);
    executor.Resume(0);
    EXPECT_TRUE(executor.Empty()) << "a list that is gone while its pictures come";
}

}  // namespace
