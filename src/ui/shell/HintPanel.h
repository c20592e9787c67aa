#pragma once

#include <optional>

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"
#include "ui/shell/ContentLoan.h"

// Shows something for as long as its animation plays.
class HintPanel : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> contentAnchor;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("EndAnimation", &HintPanel::EndAnimation); }

    // A later one takes its place. It goes by itself, also when nobody runs this any more.
    Tavrin::Tessel::Routine Show(Engine::Ref<IPanelContent> content);
    // For the end of the animation.
    void EndAnimation() { Close(); }

private:
    void Close();

    Engine::Ref<Engine::SceneObject> _gameObject;  // what is animated
    std::optional<ContentLoan> _loan;              // while it is shown
    int _count = 0;                                // hints so far
};
