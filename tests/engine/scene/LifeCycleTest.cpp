/*
 * Checks when component callbacks come and what becomes of objects that are copied, moved, kept
 * across scenes or destroyed. Tellers append their callbacks to one shared trace, which the
 * fixture clears before a test and Told() hands out and empties, so an expectation covers the time
 * since the last Told(). Tests build a tree, change it and then call Step or Frames where the
 * engine leaves work to the next frame. The record classes near the end stand for data that a
 * component owns through shared pointers, to show that a copy gets its own.
 */
#include <gtest/gtest.h>

#include "engine/data/AssetRef.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

std::string trace;

// Writes every callback into the trace, as "name.Callback ".
struct Teller : Component {
    // Lets the copy test tell references that stay inside the copied tree from those that lead out
    // of it.
    Ref<Teller> friendly;
    int value = 0;

    void Fields(FieldVisitor& v) override {
        v("friendly", friendly);
        v("value", value);
    }
    // Also called from signal handlers and from another component, so the trace can show whether
    // those still reach a destroyed Teller.
    void Tell(const char* what) { trace += Name() + "." + what + " "; }
    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnDisable() override { Tell("disable"); }
    void OnStart() override { Tell("start"); }
    void OnUpdate() override { Tell("update"); }
    void OnDestroy() override { Tell("destroy"); }
};

struct Late : Component {
    // Counted instead of traced, because the test asks how often each callback came within a
    // single frame.
    int starts = 0, lates = 0;
    void OnStart() override { ++starts; }
    void OnLateUpdate() override { ++lates; }
};

std::string Told() { return std::exchange(trace, {}); }

struct LifeCycle : testing::Test {
    TestApp app;
    LifeCycle() { trace.clear(); }
};

TEST_F(LifeCycle, TreeIsCreatedBeforeItIsEnabled) {
    auto* root = app.Create("root");
    // Switched off first, so that neither component is created before the whole tree stands.
    root->SetActive(false);
    root->AddComponent<Teller>();
    auto* child = app.Create("child", root);
    child->AddComponent<Teller>();
    EXPECT_EQ(Told(), "");
    root->SetActive(true);
    // The whole tree is created before any of it is enabled, so an OnEnable can count on the
    // OnCreate of parents and children.
    EXPECT_EQ(Told(), "root.create child.create root.enable child.enable ");
    app.Step(0.1f);
    EXPECT_EQ(Told(), "root.start child.start root.update child.update ");
    // Going off and on repeats only disable and enable; create isn't called a second time.
    child->SetActive(false);
    child->SetActive(true);
    EXPECT_EQ(Told(), "child.disable child.enable ");
    // Destroy itself calls nothing. The next frame disables the whole tree, parent first, and only
    // then destroys it, with no update in between.
    Destroy(root);
    EXPECT_EQ(Told(), "");
    app.Step(0.1f);
    EXPECT_EQ(Told(), "root.disable child.disable root.destroy child.destroy ");
}

TEST_F(LifeCycle, DestroyedIsAbsentAtOnceAndFreedWhenNobodyHoldsIt) {
    auto* parent = app.Create("parent");
    auto* object = app.Create("object", parent);
    Ref<Teller> ref = object->AddComponent<Teller>();
    // A Hold keeps the memory while a Ref turns false at once. The optional lets the test drop it
    // at a chosen moment, by reset(), and run a frame afterwards.
    std::optional<Hold<Teller>> hold(ref.Get());
    Destroy(object);
    EXPECT_FALSE(ref);
    EXPECT_TRUE(parent->Children().empty());
    EXPECT_EQ(app.Scenes().Find<Teller>(), nullptr);
    app.Step(0.1f);
    (*hold)->value = 3;  // still memory of ours
    EXPECT_EQ((*hold)->Name(), "object");
    hold.reset();
    app.Step(0.1f);

    auto* again = app.Create("again");
    Destroy(again->AddComponent<Teller>());
    EXPECT_EQ(again->Get<Teller>(), nullptr);
    // A second Teller can be added while the destroyed one still waits for the frame, and that
    // frame must take only the first.
    EXPECT_NE(again->AddComponent<Teller>(), nullptr);
    app.Step(0.1f);
    EXPECT_NE(again->Get<Teller>(), nullptr);
}

TEST_F(LifeCycle, CopyLeadsIntoItself) {
    auto* outside = app.Create("outside")->AddComponent<Teller>();
    auto* root = app.Create("root");
    auto* first = root->AddComponent<Teller>();
    auto* second = app.Create("child", root)->AddComponent<Teller>();
    // One reference points into the tree that is copied and one out of it: the first must lead to
    // the copied child, the second still to outside.
    first->friendly = second;
    second->friendly = outside;
    second->value = 7;
    Told();

    // A copy made inactive calls nothing until it is switched on, so create and enable can be
    // checked apart from the copying. It keeps the name "root" in the trace.
    auto* copy = Instantiate(root, {.inactive = true});
    EXPECT_EQ(Told(), "");
    copy->SetActive(true);
    EXPECT_EQ(Told(), "root.create child.create root.enable child.enable ");
    auto* copied = copy->FindChild("child")->Get<Teller>();
    EXPECT_EQ(copy->Get<Teller>()->friendly.Get(), copied);
    EXPECT_EQ(copied->friendly.Get(), outside);
    EXPECT_EQ(copied->value, 7);
}

TEST_F(LifeCycle, LateComponentOfAnUpdateStillRunsInItsFrame) {
    struct Maker : Component {
        Late* made = nullptr;
        void OnUpdate() override {
            // OnUpdate would come again in later frames; the check keeps it to one Late.
            if (!made) made = Object().AddComponent<Late>();
        }
    };
    auto* maker = app.Create("maker")->AddComponent<Maker>();
    // Late is added in the middle of this one Step and must still get its start and its late
    // update before the Step ends.
    app.Step(0.1f);
    EXPECT_EQ(maker->made->starts, 1);
    EXPECT_EQ(maker->made->lates, 1);
}

TEST_F(LifeCycle, SingleSceneReplacesTheOthersInOrder) {
    app.Scenes().AddSource([](std::string_view name) -> std::function<void()> {
        // An empty function means that this source doesn't know the scene, which is how "nowhere"
        // fails below.
        if (name != "next") return {};
        return [] { SceneObject::Create("new")->AddComponent<Teller>(); };
    });
    app.Create("old")->AddComponent<Teller>();
    auto* kept = app.Create("kept");
    kept->AddComponent<Teller>();
    kept->KeepAcrossScenes();
    Told();
    app.Scenes().SceneLoaded.Connect([](const Scene&, SceneMode) { trace += "loaded "; });

    auto load = app.Scenes().LoadScene("next");
    // Holds the finished load back: it counts as loaded but not as done, and the old scene goes on
    // for the two frames.
    load->SetActivationAllowed(false);
    app.Frames(2);
    EXPECT_TRUE(load->IsLoaded());
    EXPECT_FALSE(load->IsDone());
    // Drops the starts and updates of the waiting frames, so that the next expectation shows just
    // the frame of the switch.
    Told();
    load->SetActivationAllowed(true);
    app.Frames(1);
    EXPECT_TRUE(load->IsDone());
    // The old scene is gone before the new one is created, and SceneLoaded comes between enable
    // and start. The kept object isn't disabled and simply goes on updating.
    EXPECT_EQ(Told(), "old.disable old.destroy new.create new.enable loaded new.start kept.update new.update ");

    auto missing = app.Scenes().LoadScene("nowhere");
    app.Frames(1);
    EXPECT_TRUE(missing->IsDone());
    EXPECT_NE(missing->Failure(), "");
    // A load that fails is done and has a message, but the scene that was there must not have been
    // taken down for it.
    EXPECT_NE(app.Scenes().FindByName("new"), nullptr);
}

TEST_F(LifeCycle, NewParentsKeepThePlaceInTheWorldIfAsked) {
    auto* large = app.Create("large");
    large->Transform().SetLocalScale({2, 4, 1});
    large->Transform().SetLocalEulerAngles({0, 0, 90});
    auto* mirrored = app.Create("mirrored");
    mirrored->Transform().SetLocalScale({-1, 1, 1});
    auto* object = app.Create("object");
    object->Transform().SetLocalPosition({3, 4, 5});
    object->Transform().SetLocalScale({-1, 1, 3});
    // The corner starts at (3, 4, 5) + (-1, 1, 3) = (2, 5, 8) and must stay there below a turned
    // and unevenly scaled parent, a mirrored one and none at all.
    for (SceneObject* parent : {large, mirrored, static_cast<SceneObject*>(nullptr)}) {
        object->SetParent(parent, Placement::KeepWorld);
        const Vector3 corner = object->Transform().PointToWorld({1, 1, 1});
        EXPECT_NEAR(corner.x, 2, 1e-5f);
        EXPECT_NEAR(corner.y, 5, 1e-5f);
        EXPECT_NEAR(corner.z, 8, 1e-5f);
    }
    // Without KeepWorld the local position (3, 4, 5) stays. Scaling by (2, 4) gives (6, 16), and
    // the quarter turn makes that (-16, 6), hence x = -16.
    object->SetParent(large);
    EXPECT_NEAR(object->Transform().Position().x, -16, 1e-5f);
}

TEST_F(LifeCycle, AnglesAndRectangles) {
    auto* object = app.Create("object");
    for (const float angle : {180.0f, 179.9f, 0.0f, 270.0f}) {
        object->Transform().SetLocalEulerAngles({0, angle, 0});
        // Compared without tolerance: an angle that went through a quaternion and came back as -90
        // or slightly rounded would fail.
        EXPECT_EQ(object->Transform().EulerAngles().y, angle);
    }
    object->Transform().SetLocalRotation(Quaternion::AngleAxis(180, {0, 1, 0}));
    // Half a turn about y equals half turns about both x and z, so (180, 0, 180) would describe
    // the same rotation; the simple form is expected.
    EXPECT_EQ(object->Transform().EulerAngles(), Vector3(0, 180, 0));

    auto* canvas = SceneObject::Create("canvas", nullptr, Space::Rect);
    canvas->Rect()->SetSizeDelta({800, 600});
    auto* bar = app.Create("bar", canvas);
    bar->Rect()->SetAnchors({0, 1}, {1, 1});
    // The anchors span the canvas's upper edge. The width is 800 - 10 - 10 = 780 and the height 0
    // - (-50) = 50; with the origin in the middle, the lower left corner is at (-400 + 10, 300 -
    // 50).
    bar->Rect()->SetOffsets({10, -50}, {-10, 0});
    EXPECT_EQ(bar->Rect()->Size(), (Vector2{780, 50}));
    EXPECT_EQ(bar->Rect()->WorldCorners()[0], Vector3(-390, 250));
    // Axis 0 is the width. The bar follows through its anchors: 1000 - 20 = 980.
    canvas->Rect()->SetSize(0, 1000);
    EXPECT_EQ(bar->Rect()->Width(), 980);
    EXPECT_EQ(Instantiate(bar, {.parent = canvas})->Rect()->Rect(), bar->Rect()->Rect());
}

TEST_F(LifeCycle, DestroyedHearsNothingMore) {
    Signal<> clicked;
    auto* panel = app.Create("panel")->AddComponent<Teller>();
    clicked.Connect([&] { Destroy(&panel->Object()); });
    // Connected with the panel's Owned(), so the handler falls silent as soon as the one before it
    // destroys the panel, within the same call of the signal.
    clicked.Connect(panel->Owned(), [&] { panel->Tell("clicked"); });
    Told();
    clicked();
    EXPECT_EQ(Told(), "");
}

TEST_F(LifeCycle, NobodyIsMovedOutOfADestroyedTree) {
    Signal<> clicked;
    auto* parent = app.Create("parent");
    SceneObject* children[4];
    for (SceneObject*& child : children) {
        child = app.Create("child", parent);
        child->AddComponent<Teller>();
    }
    // What the first child's handler holds changes the tree when it ends.
    const auto moveOthers = [&](void*) {
        // Runs while the tree is being taken down. Neither the way out for the children nor the
        // new component and child may save or add anybody.
        for (SceneObject* child : children) child->SetParent(nullptr);
        parent->AddComponent<Teller>();
        app.Create("late", parent);
    };
    // The shared pointer owns nothing; its deleter is moveOthers, which runs when the handler is
    // dropped along with the first child's Teller.
    clicked.Connect(children[0]->Get<Teller>()->Owned(), [held = std::shared_ptr<void>(parent, moveOthers)] {});
    Told();
    Destroy(parent);
    app.Step(0.1f);
    EXPECT_EQ(app.Scenes().Find<Teller>(), nullptr);
    EXPECT_EQ(Told(),
              "child.disable child.disable child.disable child.disable "
              "child.destroy child.destroy child.destroy child.destroy ");
}

TEST_F(LifeCycle, AbsentOnesAreNamedWhenTheyAreUsed) {
    struct Bell : Asset {
        int rings = 0;
    };
    struct User : Component {
        Ref<Teller> other;
        // The slot has a name but is never filled, so using the bell fails with an error that can
        // name the asset.
        AssetRef<Bell> bell{std::make_shared<AssetSlot>("res:bell")};
        void OnUpdate() override { other->Tell("used"); }
        void OnLateUpdate() override { ++bell->rings; }
    };
    auto* user = app.Create("user")->AddComponent<User>();
    user->other = app.Create("other")->AddComponent<Teller>();
    // Only the object of other goes; user keeps its Ref and uses it in the coming frame.
    Destroy(&user->other->Object());
    app.Frames(1);
    // Each use ends in a logged error that names class, callback and object. The second one shows
    // that a failed update doesn't keep the late update from running.
    EXPECT_EQ(app.Logged(LogLevel::Error),
              (std::vector<std::string>{"User::OnUpdate on user: the Teller was destroyed",
                                        "User::OnLateUpdate on user: the Bell \"res:bell\" isn't loaded"}));
}

TEST_F(LifeCycle, WhatIsKeptWhileASceneIsBuiltIsCreatedToo) {
    auto* old = app.Create("old");
    old->KeepAcrossScenes();
    app.Scenes().AddSource([&](std::string_view) {
        return [&] {
            auto* kept = SceneObject::Create("kept");
            kept->AddComponent<Teller>();
            // From here on kept no longer belongs to the scene being built, yet it and the child
            // added afterwards must be created with it.
            kept->KeepAcrossScenes();
            SceneObject::Create("below", kept)->AddComponent<Teller>();
            SceneObject::Create("new")->AddComponent<Teller>();
            old->AddComponent<Teller>();
            SceneObject::Create("child", old)->AddComponent<Teller>();
        };
    });
    app.Scenes().LoadScene("next");
    app.Frames(1);
    // kept and below are created as one tree, so their callbacks waited until the child was there.
    // "new" comes last although it was built before the additions to old.
    EXPECT_EQ(Told(),
              "kept.create below.create kept.enable below.enable old.create old.enable child.create child.enable "
              "new.create new.enable kept.start below.start old.start child.start new.start "
              "kept.update below.update old.update child.update new.update ");
}

// What a timeline consists of: nodes of several classes, which own others and refer to the scene.
struct Event {
    Ref<Teller> target;
    virtual ~Event() = default;
    virtual void Fields(FieldVisitor& v) { v("target", target); }
};
struct Sound : Event {
    std::string name;
    void Fields(FieldVisitor& v) override {
        // The base has to add its own fields; without this call a Sound would be copied without
        // its target.
        Event::Fields(v);
        v("name", name);
    }
};
// The parameter only selects the overload. The rows name the classes that may stand behind an
// Event pointer, so that a Sound held as shared_ptr<Event> can be made again as a Sound; a new
// subclass needs a row too.
const KindTable& KindsOf(const Event*) {
    static constexpr KindRow kRows[] = {KindOf<Event, Event>("Event"), KindOf<Event, Sound>("Sound")};
    static constexpr KindTable kTable{"Event", "", kRows};
    return kTable;
}
struct Track {
    std::vector<std::shared_ptr<Event>> events;
    int restored = 0;
    void Fields(FieldVisitor& v) { v("events", events); }
    // Notes how many events are there at the time of the call: 3 in a copy proves that the list
    // was filled before.
    void OnRestored() { restored = static_cast<int>(events.size()); }
};
struct Sequence : Component {
    std::map<std::string, std::shared_ptr<Track>> tracks;
    std::shared_ptr<Track> first;  // also one of them
    void Fields(FieldVisitor& v) override {
        v("tracks", tracks);
        v("first", first);
    }
};

TEST_F(LifeCycle, CopyOwnsItsRecords) {
    auto* root = app.Create("root");
    auto* teller = root->AddComponent<Teller>();
    auto* original = root->AddComponent<Sequence>();
    const auto sound = std::make_shared<Sound>();
    sound->target = teller;
    sound->name = "bell";
    const auto track = std::make_shared<Track>();
    // The list mixes base, subclass and null, since each entry has to keep its class and its place
    // in the copy.
    track->events = {std::make_shared<Event>(), sound, nullptr};
    original->tracks["a"] = original->first = track;

    SceneObject* copy = Instantiate(root);
    const auto* copied = copy->Get<Sequence>();
    ASSERT_NE(copied->first, track);
    // Both members share one track in the original, so the copy must hold one new track in both
    // places and not two equal ones.
    EXPECT_EQ(copied->tracks.at("a"), copied->first);
    EXPECT_EQ(copied->first->restored, 3);
    const auto* copiedSound = dynamic_cast<Sound*>(copied->first->events.at(1).get());
    ASSERT_NE(copiedSound, nullptr);
    EXPECT_NE(copiedSound, sound.get());
    EXPECT_EQ(copiedSound->name, "bell");
    // A reference inside an owned record follows into the copied tree as well, while the
    // original's stays as it was.
    EXPECT_EQ(copiedSound->target, copy->Get<Teller>());
    EXPECT_EQ(sound->target, teller);
    EXPECT_EQ(copied->first->events.at(2), nullptr);
}

}  // namespace
