#pragma once

#include "app/Classes.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"
#include "sequencer/PlainArt.h"
#include "sequencer/Stage.h"

namespace Kyrra {

// A stage for the bodies and effects of the sample game.
struct ContentStage : Stage {
    Assets& assets = app.Part<Assets>();
    std::map<std::string, AssetRef<Template>> templates;

    ContentStage() {
        assets.AddSource(std::make_shared<FolderSource>("content"));
        assets.AddSource(std::make_shared<PlainArt>());
        OpenProject(app, Tavrin::Omber::RegisterGame);
    }
    const SceneObject* EffectTemplate(const std::string& key) override {
        auto& effect = templates[key];
        if (!effect) effect = assets.Load<Template>("effects/" + key);
        return effect ? &effect->Root() : nullptr;
    }
    // Of a copy, which stands there as a battler.
    Battler& AddBody(const std::string& name, const Vector3& place) {
        auto* body = Instantiate(assets.Load<Template>("bodies/" + name));
        body->Transform().SetPosition(place);
        return *body->AddComponent<Battler>();
    }
};

// Everything in the scene but what is parked, with its place.
inline std::string Scene(Stage& stage) {
    std::string all;
    stage.app.Scenes().EachObject([&](SceneObject& object) {
        const std::string path = object.Path();
        if (path.starts_with("GameObjectPool") || path.starts_with("ExecuterTable")) return true;
        const Vector3 at = object.Transform().LocalPosition(), turned = object.Transform().LocalEulerAngles();
        all += Format("{0} {1:0.0} {2:0.0} {3:0.0} {4:0}\n", path, at.x, at.y, at.z, turned.z);
        return true;
    });
    return all;
}

}  // namespace Kyrra
