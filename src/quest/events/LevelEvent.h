#pragma once

#include <string>
#include <utility>

#include "quest/events/IQuestEventModel.h"

// One event of a point on the road.
class LevelEvent {
public:
    std::string Name;  // a battle's is what its lessons know it by

    virtual ~LevelEvent() = default;
    virtual void Fields(Engine::FieldVisitor& v) { v("Name", Name); }

    // Acts now, once.
    void Trigger(GamePlay::LevelManagerView& level) {
        if (!std::exchange(isTriggered, true)) OnTrigger(level);
    }
    // False while its assets are on their way.
    virtual bool IsEventReady() const { return true; }
    virtual void PrepareRefAssets(const LevelAssets&) {}
    virtual void ReleaseRefAssets() {}
    bool IsTrigger() const { return isTriggered; }

    // Itself, if it takes over the scene.
    virtual IQuestActingEvent* Acting() { return nullptr; }

protected:
    virtual void OnTrigger(GamePlay::LevelManagerView& level) = 0;

private:
    bool isTriggered = false;
};
const Engine::KindTable& KindsOf(const LevelEvent*);
