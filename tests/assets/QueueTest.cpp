/*
 * Checks how loading work is spread over frames: the queue that steps operations by priority, the
 * progress an operation shows, and the factory that puts asset loads into that queue. In the
 * Factory tests a load asks the session for a slot and advances through queue.Update, so nothing
 * arrives before isReady is set and the queue has run. Loaded assets are shared by type and key,
 * and a count of users decides when they go.
 */
#include "assets/AssetFactory.h"
#include "assets/NoAssets.h"
#include "assets/loading/BundleLoaderModel.h"
#include "assets/loading/LoadedAssets.h"
#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "engine/render/Texture.h"

using namespace AssetBundles;
using namespace Engine;
using namespace Tavrin::Omber;
using Tavrin::Dunmore::AssetId;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;
using testing::ElementsAre;

namespace {

// Here left runs down to zero and made counts the steps given. Update returns true while there is
// more to do, so Steps(1) is done after one call.
struct Steps : IAsyncOperation {
    int left, made = 0;
    explicit Steps(int left) : left(left) {}
    bool Update() override {
        ++made;
        return --left > 0;
    }
    bool IsDone() const override { return left <= 0; }
};

struct Work : BaseAsyncOperation {
    // Kept as a member because a coroutine made from a lambda uses the lambda's captures while it
    // runs, so they must outlive it.
    std::function<Routine()> run;
    explicit Work(std::function<Routine()> run) : run(std::move(run)) {}
    Routine Prepare() override { return run(); }
    void Reach(float progress) { targetProgress = progress; }
};

int Made(const std::vector<std::shared_ptr<Steps>>& all) {
    int made = 0;
    for (const auto& each : all) made += each->made;
    return made;
}

// Gives an asset only after the test has said so.
struct Session : NoAssets {
    bool isReady = false;
    std::vector<std::string> asked;
    std::map<std::string, std::shared_ptr<AssetSlot>> assets;

    Tavrin::Tessel::MonadPtr<std::shared_ptr<AssetSlot>> LoadAsset(const AssetId& id, const std::type_info&) override {
        // Noted at the call and not at the result, so a test can count requests. The id is
        // captured by value because the routine goes on after this call has returned.
        asked.push_back(id.AssetName);
        return Tavrin::Tessel::Monad::Do<std::shared_ptr<AssetSlot>>([this, id](auto& job) -> Routine {
            while (!isReady) co_yield NextFrame;
            if (assets.contains(id.AssetName)) {
                job.Accept(assets[id.AssetName]);
            } else {
                job.Fail(MakeError("ASSET_NOT_EXISTS"));
            }
        });
    }
};

struct Factory : testing::Test {
    TestApp app;
    BundleLoaderModel queue;
    std::shared_ptr<Session> session = std::make_shared<Session>();
    AssetFactory& factory = app.Part<AssetFactory>();

    Factory() {
        factory.Initialize(queue);
        app.Part<SingletonIsBad>().AssetSessionForAssetFactory = session;
    }
    void Add(BrenvaleAssetType type, const std::string& key, std::unique_ptr<Asset> asset) {
        // Filed under the path the converter gives, since that is the asset name the factory asks
        // the session for.
        session->assets[AssetTypeToBundleNameConverter::GetLoadingAssetPathOrName(type, key)] =
            std::make_shared<AssetSlot>(key, std::move(asset));
    }
    auto Load(BrenvaleAssetType type, const std::string& key) {
        return factory.AsyncLoadAssetFromBundle<Texture>(type, key, true, TaskPriority::High);
    }
};

}  // namespace

TEST(QueueTest, EachFrameStepsTheUrgentFirstAndNoMoreThanItsShare) {
    BundleLoaderModel queue;
    const auto add = [&](int count, TaskPriority priority) {
        std::vector<std::shared_ptr<Steps>> all;
        for (int i = 0; i < count; ++i) {
            all.push_back(std::make_shared<Steps>(100));
            queue.AddTask(all.back(), {}, priority);
        }
        return all;
    };
    const auto mid = add(40, TaskPriority::Mid), low = add(40, TaskPriority::Low), seq = add(2, TaskPriority::Seq);
    queue.Update();
    // Without High tasks the Mid ones get 31 steps. In the next frame High gets 20 for its 25
    // tasks, and 11 are left for Mid, which again makes 31.
    EXPECT_EQ(Made(mid), 31);
    EXPECT_EQ(Made(low), 2);
    EXPECT_EQ(Made(seq), 1);
    const auto high = add(25, TaskPriority::High);
    queue.Update();
    EXPECT_EQ(Made(high), 20);
    EXPECT_EQ(Made(mid), 31 + 11);
    EXPECT_EQ(Made(seq), 2);
    // Seq tasks go one after another: both steps so far went to the first, and the second waits.
    EXPECT_EQ(seq[1]->made, 0);
    // This is 40 + 40 + 2 + 25: with 100 steps to make, no task has finished yet.
    EXPECT_EQ(queue.TaskCount(), 107);
    EXPECT_THROW(queue.AddTask(nullptr, {}, TaskPriority::High), Exception);
}

TEST(QueueTest, WhoWaitsIsToldOnceAndMayEmptyTheQueue) {
    BundleLoaderModel queue;
    int told = 0;
    queue.AddTask(std::make_shared<Steps>(2), [&] { ++told; }, TaskPriority::High);
    queue.Update();
    EXPECT_EQ(told, 0);
    queue.Update();
    queue.Update();
    EXPECT_EQ(told, 1);

    // The callback empties the queue while Update is still at work on it. The next task must then
    // get no step and its callback no call; the sum below is zero only if both parts are.
    queue.AddTask(std::make_shared<Steps>(1), [&] { queue.ClearAllTask(); }, TaskPriority::High);
    const auto never = std::make_shared<Steps>(1);
    queue.AddTask(never, [&] { ++told; }, TaskPriority::High);
    queue.Update();
    EXPECT_EQ(never->made + queue.TaskCount(), 0);
    EXPECT_EQ(told, 1);
}

TEST(QueueTest, AnOperationThatThrowsHurtsNoOther) {
    TestApp app;
    BundleLoaderModel queue;
    const auto broken = std::make_shared<Work>([]() -> Routine {
        // The throw comes in the second step, after a normal start. The operation ends as done
        // with an error, its waiter is still told, and other gets its three steps.
        co_yield NextFrame;
        throw Exception("no such battler");
    });
    const auto other = std::make_shared<Steps>(3);
    int told = 0;
    queue.AddTask(broken, [&] { ++told; }, TaskPriority::High);
    queue.AddTask(other, {}, TaskPriority::High);
    for (int i = 0; i < 3; ++i) queue.Update();
    EXPECT_TRUE(broken->IsDone());
    EXPECT_EQ(broken->Error()->Text(), "no such battler");
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(other->IsDone());
    EXPECT_THAT(app.Logged(LogLevel::Error), ElementsAre(testing::HasSubstr("no such battler")));
}

TEST(QueueTest, TheShownProgressCreepsTowardsItsTarget) {
    Work work([]() -> Routine {
        for (int i = 0; i < 5; ++i) co_yield NextFrame;
    });
    work.Update();
    EXPECT_FLOAT_EQ(work.CurrentProgress(), 0);
    work.Reach(0.015f);
    work.Update();
    // Progress rises by at most 0.01 per update: from 0 to 0.01, then to 0.015, where the target
    // stops it short of 0.02. When the routine has ended it is 1.
    EXPECT_FLOAT_EQ(work.CurrentProgress(), 0.01f);
    work.Update();
    EXPECT_FLOAT_EQ(work.CurrentProgress(), 0.015f);
    while (work.Update()) {
    }
    EXPECT_FLOAT_EQ(work.CurrentProgress(), 1);
}

TEST_F(Factory, SharesOneLoadAndCountsItsUsers) {
    Add(BrenvaleAssetType::VFXPrefab, "bun", std::make_unique<Texture>());
    int told = 0;
    const auto first = Load(BrenvaleAssetType::VFXPrefab, "bun");
    const auto second = factory.AsyncLoadAssetFromBundle<Texture>(
        BrenvaleAssetType::VFXPrefab, "bun", [&] { ++told; }, true, TaskPriority::High);
    EXPECT_EQ(first, second);
    // Two requests share one entry: the count is 2, while the session is asked only once.
    EXPECT_EQ(first->ReferenceCount, 2);
    queue.Update();
    EXPECT_EQ(told, 0);
    EXPECT_FALSE(first->IsFinished());
    session->isReady = true;
    queue.Update();
    EXPECT_EQ(told, 1);
    EXPECT_EQ(session->asked.size(), 1u);
    EXPECT_TRUE(factory.LoadAssetFromBundle<Texture>(BrenvaleAssetType::VFXPrefab, "bun"));
    // The type is part of the key. This miss is also silent, as the error list at the end holds
    // only the line from LoadAssetFromBundle.
    EXPECT_EQ(factory.GetLoadedAsset(BrenvaleAssetType::BuffAsset, "bun"), nullptr);

    // Two requests need two releases. The LoadAssetFromBundle above has added no user, or the
    // entry would survive them.
    factory.ReleaseAssetByKey(BrenvaleAssetType::VFXPrefab, "bun");
    EXPECT_TRUE(factory.GetLoadedAsset(BrenvaleAssetType::VFXPrefab, "bun"));
    factory.ReleaseAssetByKey(BrenvaleAssetType::VFXPrefab, "bun");
    EXPECT_FALSE(factory.LoadAssetFromBundle<Texture>(BrenvaleAssetType::VFXPrefab, "bun"));
    EXPECT_THAT(app.Logged(LogLevel::Error), ElementsAre("[Assetfactory] Asset [VFXPrefab.bun] is not prepared. Cannot "
                                                         "be found in loaded table."));
}

TEST_F(Factory, OneBadAssetIsReportedAndLoadedAnewWhenSomebodyAsksAgain) {
    session->isReady = true;
    Add(BrenvaleAssetType::VFXPrefab, "bun", std::make_unique<Texture>());
    const auto all = factory.AsyncLoadAssetFromBundle<Texture>(BrenvaleAssetType::VFXPrefab, {"bad", "", "bun"}, true,
                                                               TaskPriority::Low);
    // The empty key is skipped.
    EXPECT_EQ(all.size(), 2u);
    while (queue.TaskCount() > 0) queue.Update();
    // A failed load keeps its entry, so this gives null without logging that the asset is not
    // prepared.
    EXPECT_FALSE(factory.LoadAssetFromBundle<Texture>(BrenvaleAssetType::VFXPrefab, "bad"));
    EXPECT_TRUE(factory.LoadAssetFromBundle<Texture>(BrenvaleAssetType::VFXPrefab, "bun"));
    EXPECT_THAT(app.Logged(LogLevel::Error),
                ElementsAre("[AssetFactory] Loading asset [Assets/Game/FX/Prefab/bad.prefab] has encountered error: "
                            "ASSET_NOT_EXISTS",
                            "[AssetFactory] Asset [Assets/Game/FX/Prefab/bad.prefab] loaded from bundle "
                            "[character/others] is null."));

    Add(BrenvaleAssetType::VFXPrefab, "bad", std::make_unique<Texture>());
    const auto again = Load(BrenvaleAssetType::VFXPrefab, "bad");
    queue.Update();
    EXPECT_TRUE(again->GetAsset<Texture>());
    // The failed request still counts as a user, so the new one makes 2.
    EXPECT_EQ(again->ReferenceCount, 2);
}

TEST_F(Factory, PicturesAreToBeHadAsSpritesAndAsTextures) {
    session->isReady = true;
    Add(BrenvaleAssetType::CharacterImage_SD, "h0001s3_SD", std::make_unique<Texture>(Pixels(8, 4)));
    const auto loaded = Load(BrenvaleAssetType::CharacterImage_SD, "h0001s3_SD");
    queue.Update();
    const auto sprite = loaded->GetAsset<Sprite>();
    // The sprite covers the whole 8 by 4 picture. It is made once, as asking again gives the same
    // one; a type that is neither sprite nor texture is refused.
    EXPECT_EQ(sprite->rect, Rect(0, 0, 8, 4));
    EXPECT_EQ(sprite, loaded->GetAsset<Sprite>());
    EXPECT_TRUE(loaded->GetAsset<Texture>());
    struct Word : Asset {};
    EXPECT_THROW(loaded->GetAsset<Word>(), Exception);
}

TEST_F(Factory, ARegisteredBattlerReplacesTheOneBefore) {
    struct Battler : Asset {};
    const auto make = [] {
        return std::make_shared<LoadedCharacterAsset>(std::make_shared<AssetSlot>("h", std::make_unique<Battler>()));
    };
    factory.RegisterCharacterLoadedAsset("h0001s3", make());
    const auto second = make();
    // Registering sets the count to 1, whatever it was before, and 5 makes that visible.
    second->ReferenceCount = 5;
    factory.RegisterCharacterLoadedAsset("h0001s3", second);
    EXPECT_EQ(factory.GetLoadedAsset(BrenvaleAssetType::CharacterAsset, "h0001s3"), second);
    EXPECT_EQ(second->ReferenceCount, 1);
    EXPECT_TRUE(factory.LoadAssetFromBundle<Battler>(BrenvaleAssetType::CharacterAsset, "h0001s3"));
}
