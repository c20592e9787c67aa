#pragma once

#include "engine/scene/Transform.h"

namespace Tavrin::Omber::GUI::Guild {

// Makes a frame follow the size of what stands in it, with some room around.
class MessageBubbleSizeUpdater : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnRectChanged() override;

    float PaddingBottom() const { return _paddingBottom; }

    Engine::Signal<Engine::Vector2> OnSizeChanged;  // the frame's new size

private:
    float _paddingTop = 0, _paddingBottom = 20, _paddingLeft = 20, _paddingRight = 20;
    Engine::Ref<Engine::RectTransform> _container;
};

}  // namespace Tavrin::Omber::GUI::Guild
