#pragma once

#include <algorithm>
#include <vector>

#include "engine/scene/Component.h"

namespace Tavrin::Omber::GUI {

// A row of stars, as many as a rank: of an item, or of a hero.
class RankStars final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_stars", _stars); }

    // A rank that there isn't has none.
    void Show(int rank) {
        const auto count = static_cast<std::size_t>(std::max(rank, 0));
        for (std::size_t i = 0; i < _stars.size(); ++i) _stars[i]->SetActive(i < count && count <= _stars.size());
    }

private:
    std::vector<Engine::Ref<Engine::SceneObject>> _stars;
};

}  // namespace Tavrin::Omber::GUI
