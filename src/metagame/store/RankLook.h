#pragma once

#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/Templates.h"

namespace Tavrin::Omber::GUI {

// What a stone shows of the rank in it, before anybody sees who it is.
struct RankLook {
    Engine::Color crack, glow;
    Engine::AssetRef<Engine::Template> effect;

    void Fields(Engine::FieldVisitor& v) {
        v("crack", crack);
        v("glow", glow);
        v("effect", effect);
    }
};

// From its beginning, whether it is on already or not.
void PlayEffect(Engine::SceneObject& effect);

// The effect that stands at an anchor.
class EffectPlace {
public:
    Engine::Ref<Engine::SceneObject> anchor;

    // Another one, which doesn't play yet.
    void Put(const Engine::AssetRef<Engine::Template>& effect);
    void Play() const {
        if (_effect) PlayEffect(*_effect);
    }

private:
    Engine::Ref<Engine::SceneObject> _effect;
};

}  // namespace Tavrin::Omber::GUI
