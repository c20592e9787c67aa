#pragma once

#include "async/executors/Routine.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

namespace Engine {
class Template;
}

namespace GamePlay {
class LevelManagerView;
}

namespace Tavrin::Omber::QuestRoad {

// Lays something on the way to the next battle, which the team picks up by walking through it.
class WayItems final : public Engine::Component {
public:
    // None in scenes without it.
    static WayItems* Instance() { return _instance.Get(); }

    // Until it is picked up and gone. It goes, too, when the routine is let go of. Without a battle ahead, nothing.
    Tessel::Routine Lay(GamePlay::LevelManagerView& level);

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override { _instance = this; }

private:
    Tessel::Routine Lie(GamePlay::LevelManagerView& level, float distance);

    static inline Engine::Ref<WayItems> _instance;

    Engine::AssetRef<Engine::Template> _item, _pickedItem;
};

}  // namespace Tavrin::Omber::QuestRoad
