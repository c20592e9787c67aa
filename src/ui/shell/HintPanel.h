#pragma once

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"
#include "ui/shell/IPanelContent.h"

// Shows something for as long as its animation plays.
class HintPanel : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> contentAnchor;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("EndAnimation", &HintPanel::EndAnimation); }

    Tavrin::Tessel::Routine Show(Engine::Ref<IPanelContent> content);
    // For the end of the animation.
    void EndAnimation() { _isAnimationEnded = true; }

private:
    Engine::Ref<Engine::SceneObject> _gameObject;  // what is animated
    bool _isAnimationEnded = false;
};
