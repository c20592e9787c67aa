/*
 * Measures a frame of a scene against calling OnUpdate on its moving components directly. Every
 * Mover shifts its object a little each time, so no frame finds the 500 positions unchanged.
 */
#include "Ratio.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

struct Mover : Component {
    void OnUpdate() override { Transform().SetLocalPosition(Transform().LocalPosition() + Vector3(0.001f, 0, 0)); }
};

}  // namespace

// A frame over 10,000 objects, of which 500 move, against the 500 moves alone.
RATIO(scene_frame) {
    TestApp app;
    std::vector<Mover*> movers;
    for (int group = 0; group < 100; ++group) {
        SceneObject* parent = app.Create("group");
        // Starts at 1 because the parent counts too: 100 objects a group.
        for (int i = 1; i < 100; ++i) {
            SceneObject* object = app.Create("object", parent);
            if (i <= 5) movers.push_back(object->AddComponent<Mover>());
        }
    }
    return CostRatio([&] { app.Step(1.0f / 60); },
                     [&] {
                         for (Mover* mover : movers) mover->OnUpdate();
                     });
}
