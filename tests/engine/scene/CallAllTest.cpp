/*
 * Calls one interface method on the components of an object while those throw, leave, add or
 * disable others. Listeners add their letter to a shared string, so the string shows who was
 * reached and in which order.
 */
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/scene/CallAll.h"
#include "engine/testing/TestApp.h"

namespace Engine {
namespace {

struct IListener {
    virtual ~IListener() = default;
    virtual void OnCall(std::string& heard) = 0;
};

template <char Letter>
struct Listener : Component, IListener {
    void OnCall(std::string& heard) override { heard += Letter; }
};

struct Thrower : Component, IListener {
    void OnCall(std::string&) override { throw Exception("it hurts"); }
};

struct Leaver : Component, IListener {
    void OnCall(std::string&) override {
        // The object is still used after this, to add a component in the middle of the round.
        Destroy(this);
        Object().AddComponent<Listener<'n'>>();
    }
};

struct Silencer : Component, IListener {
    void OnCall(std::string&) override { Get<Listener<'s'>>()->SetEnabled(false); }
};

TEST(CallAllTest, NobodyIsLostThroughAnother) {
    TestApp app;
    SceneObject* object = app.Create("object");
    object->AddComponent<Thrower>();
    object->AddComponent<Leaver>();
    object->AddComponent<Listener<'a'>>();
    object->AddComponent<Silencer>();
    object->AddComponent<Listener<'s'>>();
    object->AddComponent<Listener<'b'>>();
    std::string heard;
    CallAll<&IListener::OnCall>(object, heard);
    // The newcomer isn't called in the round that added it, and 's' was disabled before its turn.
    EXPECT_EQ(heard, "ab");
    EXPECT_EQ(app.Logged(LogLevel::Error), std::vector<std::string>{"Thrower::OnCall on object: it hurts"});
    CallAll<&IListener::OnCall>(object, heard);
    // The second round adds "abn": the leaver is gone and the newcomer comes last.
    EXPECT_EQ(heard, "ababn");
    CallAll<&IListener::OnCall>(nullptr, heard);
}

}  // namespace
}  // namespace Engine
