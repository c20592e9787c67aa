// What callbacks, clean-ups and routines do to the tree while it is being changed or taken down.

#include <gtest/gtest.h>

#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using Tavrin::Tessel::Defer;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

// Shared by the Actors and by components that single tests define; the Corners constructor empties
// it, so text left by an earlier test can't reach the expectations of the next.
std::string trace;
// Hands out the text and leaves the trace empty, so an expectation covers only what happened since
// the previous call.
std::string Told() { return std::exchange(trace, {}); }

// Writes every callback into the trace, as "name.callback ", and then does what the test wants.
struct Actor : Component {
    // Static, so one hook reaches copies and Actors built by a scene source too. It may capture
    // locals of a test, which is why ~Corners drops it.
    static inline std::function<void(Actor& actor, std::string_view callback)> act;

    void Tell(std::string_view callback) {
        // Written before the hook runs, so callbacks that the hook provokes stand behind the one
        // that caused them.
        trace.append(Name()).append(".").append(callback).append(" ");
        if (act) act(*this, callback);
    }
    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnDisable() override { Tell("disable"); }
    void OnStart() override { Tell("start"); }
    void OnUpdate() override { Tell("update"); }
    void OnPause(bool paused) override {
        if (paused) Tell("pause");
    }
    void OnDestroy() override { Tell("destroy"); }
};

struct Corners : testing::Test {
    TestApp app;
    Corners() { trace.clear(); }
    // This body runs before the member app is destroyed, so a callback raised while app goes down
    // finds no hook that refers to locals of the finished test.
    ~Corners() override { Actor::act = nullptr; }

    Actor* Add(const char* name, SceneObject* parent = nullptr) {
        return app.Create(name, parent)->AddComponent<Actor>();
    }
    // Acts once, in one callback of one object.
    static void On(std::string name, std::string callback, std::function<void(Actor&)> work) {
        Actor::act = [=, done = false](Actor& actor, std::string_view called) mutable {
            if (done || actor.Name() != name || called != callback) return;
            // Set before the work runs, because the work may raise the same callback again: b
            // switching itself off and on inside its enable would otherwise recurse without end.
            done = true;
            work(actor);
        };
    }
    std::string Frames(int count) {
        app.Frames(count);
        return Told();
    }
};

TEST_F(Corners, CallbacksOfCreationChangeTheTree) {
    auto* shelf = app.Create("shelf");
    auto* off = app.Create("off");
    off->SetActive(false);
    // Each row lets one Actor do its work in one callback while a, with the children b and c, is
    // switched on. atOnce is the trace that SetActive(true) leaves, later what the next frame
    // adds.
    const struct {
        const char *name, *callback;
        std::function<void(Actor&)> work;
        const char *atOnce, *later;
    } cases[] = {
        {"a", "create", [](Actor& a) { a.Object().SetActive(false); }, "a.create ", ""},
        {"a", "create", [](Actor& a) { a.SetEnabled(false); }, "a.create b.create c.create b.enable c.enable ",
         "b.start c.start b.update c.update "},
        {"a", "create", [](Actor& a) { Destroy(&a); }, "a.create b.create c.create b.enable c.enable ",
         "b.start c.start b.update c.update a.destroy "},
        {"a", "create", [](Actor& a) { Destroy(&a.Object()); }, "a.create ", "a.destroy "},
        {"a", "create", [](Actor& a) { Destroy(a.Object().Child(0)); }, "a.create c.create a.enable c.enable ",
         "a.start c.start a.update c.update "},
        {"a", "create", [=](Actor& a) { a.Object().Child(0)->SetParent(off); }, "a.create c.create a.enable c.enable ",
         "a.start c.start a.update c.update "},
        {"b", "create", [=](Actor& b) { b.Object().SetParent(shelf); },
         "a.create b.create c.create a.enable b.enable c.enable ",
         "a.start b.start c.start a.update b.update c.update "},
        {"b", "enable", [](Actor& b) { b.Object().Parent()->SetActive(false); },
         "a.create b.create c.create a.enable b.enable a.disable b.disable ", ""},
        {"b", "enable",
         [](Actor& b) {
             // The nested b.disable and b.enable appear inside b's first enable, yet c is still
             // enabled exactly once afterwards and b starts only once.
             b.Object().SetActive(false);
             b.Object().SetActive(true);
         },
         "a.create b.create c.create a.enable b.enable b.disable b.enable c.enable ",
         "a.start b.start c.start a.update b.update c.update "},
        {"a", "enable", [](Actor& a) { Destroy(&a.Object()); }, "a.create b.create c.create a.enable ",
         "a.disable a.destroy b.destroy c.destroy "},
    };
    for (const auto& [name, callback, work, atOnce, later] : cases) {
        SCOPED_TRACE(testing::Message() << name << "." << callback << ", then \"" << later << "\"");
        // Held by Ref, not by plain pointer, because some rows destroy a or b before the clean-up
        // below uses them.
        const Ref<SceneObject> a = app.Create("a");
        // Switched off while the tree is built, so no callback comes before SetActive(true) and
        // the hook can be set in between.
        a->SetActive(false);
        a->AddComponent<Actor>();
        const Ref<SceneObject> b = &Add("b", a.Get())->Object();
        Add("c", a.Get());
        On(name, callback, work);
        a->SetActive(true);
        EXPECT_EQ(Told(), atOnce);
        EXPECT_EQ(Frames(1), later);
        // Destroyed apart from a, since in two rows b has moved below shelf or off and wouldn't go
        // with a.
        Destroy(b.Get());
        Destroy(a.Get());
        // Lets the clean-up happen and, as the result is dropped, empties the trace for the next
        // row.
        Frames(1);
    }
}

// What is added to a dying object, or put below it, goes with it.
TEST_F(Corners, DyingObjectsTakeNobodyIn) {
    auto* dying = app.Create("dying");
    const Ref<Actor> moved = Add("moved");
    Told();
    Destroy(dying);
    // The results go into a Ref because a Ref is false for something destroyed even while its
    // memory is still there; a plain pointer wouldn't show that.
    EXPECT_FALSE(Ref(dying->AddComponent<Actor>()));
    EXPECT_FALSE(Ref(Add("new", dying)));
    EXPECT_FALSE(Ref(Instantiate(&moved->Object(), {.parent = dying})));
    EXPECT_EQ(Told(), "");
    // An object that is already alive gets destroyed by moving below a dying one: its Ref is false
    // at once, while disable and destroy follow in the frames.
    moved->Object().SetParent(dying);
    EXPECT_FALSE(moved);
    EXPECT_EQ(Frames(3), "moved.disable moved.destroy ");

    // Its last callbacks may try as well.
    Add("old");
    Told();
    Actor::act = [](Actor& actor, std::string_view callback) {
        if (callback != "disable" && callback != "destroy") return;
        // Both callbacks try nine times to add a component and a child with a component, 36 Actors
        // in all, and none of them may leave a word in the trace.
        for (int i = 0; i < 9; ++i) {
            actor.Object().AddComponent<Actor>();
            SceneObject::Create("more", &actor.Object())->AddComponent<Actor>();
        }
    };
    Destroy(app.Scenes().FindByName("old"));
    EXPECT_EQ(Frames(3), "old.disable old.destroy ");
}

TEST_F(Corners, DyingObjectsStayOutOfTheTree) {
    auto* home = app.Create("home");
    // Each round destroys an object and then makes one call that would move, keep, reorder or
    // switch it. The rounds share one app, so a leftover would also be found by later rounds.
    for (int way = 0; way < 4; ++way) {
        auto* object = app.Create("object");
        Destroy(object);
        if (way == 0) object->SetParent(home);
        if (way == 1) object->KeepAcrossScenes();
        if (way == 2) object->SetAsFirstSibling();
        if (way == 3) object->SetActive(false);
        app.Frames(1);
        EXPECT_TRUE(home->Children().empty());
        EXPECT_EQ(app.Scenes().FindByName("object"), nullptr);
    }
}

// The clean-up of one child takes its siblings away while the parent is switched off or destroyed.
TEST_F(Corners, CleanUpChangesTheTreeThatEnds) {
    const auto cleanUp = [](const SceneObject* parent, bool destroys) {
        // Takes siblings from the back and stops at one, because the first child is the one whose
        // disable is running.
        while (parent->Children().size() > 1) {
            SceneObject* last = parent->Children().back();
            if (destroys) {
                Destroy(last);
                if (parent->Children().back() == last) break;  // it was dying anyway
            } else {
                last->SetParent(nullptr);
                // Below a destroyed parent the child stays where it is, so without this the loop
                // would try the same last child for ever.
                if (last->Parent()) break;
            }
        }
        trace += "clean ";
    };
    for (const bool destroysChildren : {true, false}) {
        for (const bool destroysParent : {true, false}) {
            const Ref parent = app.Create("parent");
            Add("a", parent.Get());
            for (int i = 0; i < 8; ++i) Add("b", parent.Get());
            On("a", "disable", [&](const Actor& a) { cleanUp(a.Object().Parent(), destroysChildren); });
            Told();
            if (destroysParent) {
                Destroy(parent.Get());
            } else {
                parent->SetActive(false);
            }
            app.Frames(2);
            const std::string told = Told();
            EXPECT_THAT(told, testing::HasSubstr("clean "));
            std::size_t disabled = 0;
            // Counts the disables by searching on from just behind the start of the last match.
            // One a and eight b give 9; only if the parent is merely switched off and the b are
            // moved out does a's single one remain.
            for (std::size_t at = 0; (at = told.find(".disable", at)) != std::string::npos; ++at) ++disabled;
            // Those that have moved out of a parent that is switched off stay on.
            EXPECT_EQ(disabled, destroysParent || destroysChildren ? 9u : 1u) << told;
            // The b that were moved out are roots now and wouldn't go with the parent, so they
            // would be counted among the Actors of the next round.
            for (Actor* actor : app.Scenes().FindAll<Actor>()) Destroy(&actor->Object());
            Destroy(parent.Get());
            app.Frames(1);
        }
    }
}

TEST_F(Corners, ReplacedInOneUpdate) {
    auto* object = &Add("a")->Object();
    Frames(1);
    On("a", "update", [](Actor& old) {
        SceneObject& object = old.Object();
        Destroy(&old);
        // The old component can't be found any more from here on, though its disable and destroy
        // come only after the new one's create and enable.
        EXPECT_EQ(object.Get<Actor>(), nullptr);
        object.AddComponent<Actor>();
    });
    EXPECT_EQ(Frames(1), "a.update a.create a.enable a.disable a.destroy ");
    // The replacement was added during the update, so its start and first update fall into the
    // following frame.
    EXPECT_EQ(Frames(1), "a.start a.update ");
    EXPECT_EQ(object->GetAll<Actor>().size(), 1u);
}

TEST_F(Corners, CopiesWaitForTheirParent) {
    auto* parent = app.Create("parent");
    parent->SetActive(false);
    auto* source = Add("source");
    Frames(1);
    auto* copy = Instantiate(source, {.parent = parent});
    // The copy is active itself but its parent isn't, so the next frame shows only the update of
    // the source.
    EXPECT_TRUE(copy->Object().IsActiveSelf());
    EXPECT_EQ(Frames(1), "source.update ");
    parent->SetActive(true);
    EXPECT_EQ(Told(), "source.create source.enable ");
    // The copy is also called "source": the one start is the copy's, the two updates belong to the
    // source and the copy.
    EXPECT_EQ(Frames(1), "source.start source.update source.update ");

    // The copy of a component is found even if others have gone by then.
    struct Fleeting : Component {
        void OnCreate() override { Destroy(this); }
    };
    // Below a parent that is switched off the original isn't created, so its own Fleeting doesn't
    // destroy itself before the copy is made.
    parent->SetActive(false);
    auto* original = app.Create("original", parent);
    original->AddComponent<Fleeting>();
    const Actor* first = original->AddComponent<Actor>();
    original->AddComponent<Actor>();
    const Actor* copied = Instantiate(first);
    // Fleeting stands before the Actors, so finding the copy by its position would go wrong once
    // Fleeting has left. Get returns the first Actor, which must be the copy of first, not of the
    // second one.
    EXPECT_EQ(copied, copied->Object().Get<Actor>());
}

// A callback that takes its own component or object away costs the next one nothing.
TEST_F(Corners, NeighboursHearWhatTheyShould) {
    struct Once : Component {
        void OnRectChanged() override {
            trace += "once ";
            // The successor joins the list of components while the change is being announced. It
            // must not be called in the same round, nor may its arrival or the departure of this
            // one skip Always.
            Object().AddComponent<Once>();
            Destroy(this);
        }
    };
    struct Always : Component {
        void OnRectChanged() override { trace += "always "; }
    };
    auto* canvas = SceneObject::Create("canvas", nullptr, Space::Rect);
    canvas->AddComponent<Once>();
    canvas->AddComponent<Always>();
    canvas->Rect()->SetSizeDelta({800, 600});
    EXPECT_EQ(Told(), "once always ");

    auto* parent = app.Create("parent");
    Add("a", parent);
    Add("b", parent);
    Add("c", parent);
    Told();
    On("a", "pause", [](Actor& a) { Destroy(&a.Object()); });
    app.Pause(true);
    // There is no a.disable, because no frame has run since a destroyed its object.
    EXPECT_EQ(Told(), "a.pause b.pause c.pause ");
}

TEST_F(Corners, SceneSwitchTakesLateComersToo) {
    app.Scenes().AddSource([](std::string_view) { return [] { SceneObject::Create("new")->AddComponent<Actor>(); }; });
    Add("old");
    Told();
    std::vector<Ref<SceneObject>> late;
    // Acts on both disable and destroy, so two late objects are made while their scene is already
    // being taken down.
    Actor::act = [&](Actor& actor, std::string_view callback) {
        if (actor.Name() != "old" || (callback != "disable" && callback != "destroy")) return;
        late.push_back(SceneObject::Create("late"));
        late.back()->AddComponent<Actor>();
    };
    app.Scenes().LoadScene("next");
    app.Frames(2);
    // Both late objects still belong to the scene that ends, so they are disabled and destroyed
    // before "new" is created. The last new.update comes from the second frame.
    EXPECT_EQ(Told(),
              "old.disable late.create late.enable old.destroy late.create late.enable "
              "late.disable late.disable late.destroy late.destroy "
              "new.create new.enable new.start new.update new.update ");
    ASSERT_EQ(late.size(), 2u);
    EXPECT_FALSE(late[0] || late[1]);

    // A destroyed object of the old scene may be the one whose callback asks for the next.
    On("new", "destroy", [&](Actor&) { app.Scenes().LoadScene("next"); });
    // The load that destroys "new" makes it ask for another load. The hook acts once, so the
    // requests end, and exactly one Actor must be left instead of one per load.
    app.Scenes().LoadScene("next");
    app.Frames(3);
    EXPECT_EQ(app.Scenes().FindAll<Actor>().size(), 1u);
}

TEST_F(Corners, HeldRoutineRunsOnWithItsObject) {
    struct Phase : Component {
        // The parameter is kept in the coroutine's frame, so the Phase stays in memory until the
        // routine is gone, even if its object was destroyed long before.
        Routine Play(Hold<Phase>) {
            // Runs when the body ends, before the Hold parameter goes, so this and Name() can
            // still be used.
            const Defer defer([this] { trace += Name() + ".over "; });
            for (int i = 0; i < 3; ++i) co_yield NextFrame;
            trace += Name() + ".last ";
            SetEnabled(false);
            Object().SetActive(false);
            Object().SetParent(nullptr);
            Object().SetAsLastSibling();
            SceneObject::Create("child", &Object())->AddComponent<Actor>();
            Object().AddComponent<Actor>();
        }
    };
    app.Scenes().AddSource([](std::string_view) { return [] {}; });
    // The component goes first and its level a frame later, the level goes as a whole, or a scene
    // switch takes it.
    for (int way = 0; way < 3; ++way) {
        auto* level = app.Create("level");
        auto* phase = app.Create("phase", level)->AddComponent<Phase>();
        Tavrin::Tessel::Coroutine routine(phase->Play(phase));
        if (way == 0) Destroy(phase);  // alone, and its object in the next frame
        app.Frames(1);
        if (way < 2) {
            Destroy(level);
        } else {
            app.Scenes().LoadScene("next");
        }
        // The first Resume runs to the first yield, so three yields need four resumes. The check
        // before each shows that nothing is told earlier.
        for (int i = 0; i < 4; ++i) {
            app.Frames(1);
            EXPECT_EQ(Told(), "");
            routine.Resume(0);
        }
        EXPECT_TRUE(routine.Finished());
        EXPECT_EQ(Told(), "phase.last phase.over ");
        // The child and the component that the routine added to its dead object must not be heard
        // of in later frames either.
        EXPECT_EQ(Frames(3), "");
    }
}

}  // namespace
