#include "async/util/GameObjectPool.h"

#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

struct Body : Component, ISpawnable {
    int resets = 0;
    void Reset() override { ++resets; }
};

struct PoolTest : testing::Test {
    TestApp app;
    std::string emptied;
    SceneObject* body = app.Create("body");

    PoolTest() {
        body->AddComponent<Body>();
        GameObjectPool::Initialize([this](const std::string& key) { emptied += key + " "; });
    }
    static GameObjectPool& Pool() { return GameObjectPool::Instance(); }
    // Parks new objects, a second after what came before.
    std::vector<Ref<SceneObject>> Park(const std::string& key, int count, bool longTerm, float seconds = 1) {
        app.Step(seconds);
        std::vector<Ref<SceneObject>> parked;
        for (int i = 0; i < count; ++i) {
            parked.push_back(Instantiate(body));
            Pool().DepositObject(key, parked.back().Get(), longTerm);
        }
        return parked;
    }
};

TEST_F(PoolTest, TakesWhatWasParked) {
    EXPECT_EQ(Pool().GetOrCreateObject("hero", nullptr), nullptr);
    auto* made = Pool().GetOrCreateObject("hero", body, body);
    EXPECT_EQ(made->Name(), "hero");
    EXPECT_EQ(made->Parent(), body);
    EXPECT_TRUE(made->IsActive());

    made->SetActive(false);
    Pool().DepositObject("hero", made, true);
    EXPECT_FALSE(made->IsActive());
    EXPECT_EQ(made->Get<Body>()->resets, 1);
    EXPECT_THROW(Pool().DepositObject("hero", made, true), Exception);
    const auto other = Park("hero", 1, false).front();
    EXPECT_EQ(Pool().GetOrCreateObject("hero", body), other.Get());  // the short-term pool first
    EXPECT_EQ(Pool().GetOrCreateObject("hero", body, body), made);
    EXPECT_TRUE(made->IsActive());

    Pool().DepositObject("hero", made, true);
    Destroy(made);
    EXPECT_EQ(Pool().GetOrCreateObject("hero", nullptr), nullptr);
}

TEST_F(PoolTest, FullPoolLosesTheOldest) {
    const auto a = Park("a", 1, true), b = Park("b", 14, true);
    Park("b", 1, true);
    EXPECT_FALSE(a[0]);
    EXPECT_EQ(emptied, "a ");
    Park("c", 1, true);
    EXPECT_FALSE(b[0]);
    EXPECT_TRUE(b[1]);

    // A lane that loses its last object and receives another one isn't empty.
    Pool().Release(true, false);
    emptied.clear();
    const auto first = Park("a", 1, true);
    Park("b", 14, true);
    (void)Pool().GetOrCreateObject("b", nullptr);
    const auto again = Park("d", 1, true);
    Park("a", 1, true);
    EXPECT_FALSE(first[0]);
    EXPECT_EQ(emptied, "");

    // Parked twice in a full pool: nothing is destroyed for it.
    EXPECT_THROW(Pool().DepositObject("d", again[0].Get(), true), Exception);
    EXPECT_TRUE(again[0]);

    // Of those that came in the same second, the first by name.
    Pool().Release(true, false);
    const auto hero = Park("h", 1, true), enemy = Park("e", 1, true, 0);
    Park("n", 14, true, 0);
    EXPECT_FALSE(enemy[0]);
    EXPECT_TRUE(hero[0]);
}

TEST_F(PoolTest, Release) {
    const auto lasting = Park("a", 1, true), passing = Park("a", 40, false);
    EXPECT_FALSE(passing[4]);
    EXPECT_TRUE(passing[5]);
    const Ref<GameObjectPool> pool = &Pool();
    Pool().Release(false, true);
    EXPECT_TRUE(lasting[0]);
    EXPECT_FALSE(passing[5]);
    Pool().Release(true, true);
    EXPECT_FALSE(lasting[0]);
    EXPECT_FALSE(pool);
    EXPECT_EQ(Pool().GetOrCreateObject("a", nullptr), nullptr);
}

}  // namespace
