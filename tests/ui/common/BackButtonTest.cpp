#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "engine/testing/TestApp.h"
#include "ui/common/BackButtonIntermediate.h"

namespace {

using namespace Tavrin::Omber::Common;

struct BackButtonTest : testing::Test {
    Engine::TestApp app;
    BackButtonIntermediate back{app.Input()};
    Tavrin::Tessel::Executor executor;
    std::string called;

    BackButtonTest() { executor.Add(back.CheckBackButtonState()); }
    std::function<void()> Say(char c) {
        return [this, c] { called += c; };
    }
    void Press() {
        app.Press(Engine::InputKey::Back);
        for (int i = 0; i < 3; ++i) {
            app.Frames(1);
            executor.Resume(1 / 60.0f);
        }
    }
};

TEST_F(BackButtonTest, TheTopActionIsCalledOncePerPress) {
    Press();
    back.PushCallBack(Say('a'));
    back.PushCallBack([this] {
        called += 'b';
        back.PopCallBack();
    });
    Press();
    EXPECT_EQ(called, "b");
    Press();
    back.Lock();
    Press();
    back.Unlock();
    Press();
    EXPECT_EQ(called, "baa");
    back.ClearStack();
    back.PopCallBack();
    Press();
    EXPECT_EQ(called, "baa");
}

TEST_F(BackButtonTest, AGuardTakesBackJustItsOwn) {
    back.PushCallBack(Say('a'));
    {
        BackGuard guard(back, Say('b'));
        back.PushCallBack(Say('c'));
        BackGuard other(back, Say('d'));
        guard = std::move(other);
        Press();
        EXPECT_EQ(called, "d");
    }
    Press();
    EXPECT_EQ(called, "dc");
    back.PopCallBack();
    Press();
    EXPECT_EQ(called, "dca");
}

TEST_F(BackButtonTest, AnActionMayFail) {
    back.PushCallBack(Say('a'));
    back.PushCallBack([this] {
        back.PopCallBack();
        throw std::runtime_error("no");
    });
    Press();
    Press();
    EXPECT_EQ(called, "a");
}

}  // namespace
