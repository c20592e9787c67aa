#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "sequencer/stage/Bodies.h"

// Something beside the road that takes part in the story. All of a level that share a tag act together: told a state,
// each plays its clip of that name, if it has one.
class SceneryActor final : public Engine::Component, public IRigStateControl {
public:
    const std::string& Tag() const { return _tag; }

    void SetRigStateByString(std::string_view state) override;
    void SetRigStateFreeze(bool) override {}
    void ReleaseRigStateFromBT() override {}

    void Fields(Engine::FieldVisitor& v) override { v("tag", _tag); }

private:
    std::string _tag;
};
