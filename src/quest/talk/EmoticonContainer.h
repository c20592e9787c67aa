#pragma once

#include "async/util/GameObjectPool.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"
#include "sequencer/model/Enums.h"

namespace Engine {
class Sprite;
class SpriteRenderer;
class Template;
}  // namespace Engine

// A bubble over somebody's head.
class EmoticonContainer final : public Engine::Component {
public:
    void SetPicture(Engine::AssetRef<Engine::Sprite> picture);
    // Not above 0: it stays.
    void SetDuration(float seconds) { _duration = seconds; }
    // A point that it follows.
    void SetAnchor(Engine::Transform* anchor);
    // Back to the others, for the next who feels like it.
    void Disappear();

    void Fields(Engine::FieldVisitor& v) override;
    void OnLateUpdate() override;

private:
    Engine::Ref<Engine::SpriteRenderer> _picture;
    Engine::Ref<Engine::Transform> _anchor;
    float _duration = 0;
};

// Shows what people in a level feel.
class EmoticonStage final : public Engine::Component {
public:
    void Show(Engine::Transform& actor, EmoticonType emoticon, float seconds);
    static void Clear(const Engine::Transform& actor);

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::AssetRef<Engine::Template> _bubble;
};
