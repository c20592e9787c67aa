#include "engine/core/Signal.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(Signal, RaiseWorksOnTheListAsItWas) {
    Signal<int> signal;
    std::string told;
    Connections owner;
    std::weak_ptr<Connection> third;
    signal.Connect(owner, [&](int) {
        told += "a";
        signal.Connect(owner, [&](int) { told += "new"; });
        signal.Disconnect(third);
        throw 3;
    });
    signal.Connect(owner, [&](int n) {
        told += "b";
        if (n > 0) signal(n - 1);
    });
    third = signal.Connect([&](int) { told += "c"; });
    signal(1);
    EXPECT_EQ(told,
              "abab"
              "new");
    told.clear();
    owner.Disconnect();
    EXPECT_FALSE(signal.HasHandlers());
    signal(0);
    EXPECT_EQ(told, "");
}

// Listeners come and go; the signal is never raised.
TEST(Signal, ForgetsWhoHasLeft) {
    Signal<> signal;
    const auto captured = std::make_shared<int>();
    for (int i = 0; i < 1000; ++i) {
        Connections owner;
        signal.Connect(owner, [captured] {});
    }
    EXPECT_LT(captured.use_count(), 10);
}

// What a handler has captured may end with it, and use the signal then.
TEST(Signal, HandlersEndWhenTheListIsWhole) {
    Signal<> signal;
    struct Last {
        Signal<>& signal;
        int& told;
        ~Last() {
            signal.Connect([&told = told] { ++told; });
            signal();
        }
    };
    int told = 0;
    Connections owner;
    for (int i = 0; i < 5; ++i) {
        signal.Connect(owner, [last = std::make_shared<Last>(signal, told)] {});
        signal.Connect([&] { ++told; });
    }
    owner.Disconnect();
    signal();
    EXPECT_EQ(told, 50);
}

TEST(Signal, AnOwnerMayEndWithItsLastHandler) {
    Signal<> signal;
    auto owner = std::make_shared<Connections>();
    Connections& hooks = *owner;
    signal.Connect(hooks, [owner] {});
    signal.Connect(hooks, [] {});
    const std::weak_ptr<Connections> seen = std::exchange(owner, nullptr);
    hooks.Disconnect();
    EXPECT_TRUE(seen.expired());
    EXPECT_FALSE(signal.HasHandlers());
}

}  // namespace
