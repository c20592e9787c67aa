#pragma once

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"

namespace Tavrin::Omber::GUI {

// On top of each chapter's picture, which exists twice: as it stands on the home page, and as the ground of the page
// with its quests. Its first animator brings it in from the side that "Direction" says: 1 from the left, -1 from the
// right, 0 from where it stands.
class ChapterCoverView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // A locked chapter is grey.
    void ActiveMainImage(bool isLock);
    void ActiveBackground();
    // Ends when it stands.
    Tessel::Routine PerformMainImageAnimator(int direction);

private:
    Engine::Ref<Engine::SceneObject> _mainImage, _background;
};

}  // namespace Tavrin::Omber::GUI
