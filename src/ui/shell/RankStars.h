#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Tavrin::Omber::GUI {

// A row of stars, as many as a rank: of an item, or of a hero.
class RankStars final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_stars", _stars); }

    bool Has(int rank) const { return rank >= 1 && static_cast<std::size_t>(rank) <= _stars.size(); }
    // A rank that there isn't has none.
    void Show(int rank) {
        for (std::size_t i = 0; i < _stars.size(); ++i) {
            _stars[i]->SetActive(Has(rank) && i < static_cast<std::size_t>(rank));
        }
    }

private:
    std::vector<Engine::Ref<Engine::SceneObject>> _stars;
};

}  // namespace Tavrin::Omber::GUI
