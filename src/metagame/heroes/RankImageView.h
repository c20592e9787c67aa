#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Tavrin::Omber::GUI {

// A hero's rank as a row of lights. Each light is all that its rank has more than the first, beginning with the second.
class RankImageView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_rankImageLight", _rankImageLight); }

    void SetRank(int rank) {
        int own = 2;
        for (const auto& light : _rankImageLight) light->SetActive(own++ == rank);
    }

private:
    std::vector<Engine::Ref<Engine::SceneObject>> _rankImageLight;
};

}  // namespace Tavrin::Omber::GUI
