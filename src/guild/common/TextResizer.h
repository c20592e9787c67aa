#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"

namespace Tavrin::Omber::GUI::Guild {

// Lets a text take the room that it needs. One that needs more than there is shrinks to what there is.
class TextResizer : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnRectChanged() override;

private:
    void SetShrinks(bool shrinks);

    Engine::Ref<Engine::RectTransform> _referenceTarget;  // as large as the text may be
    Engine::Ref<Engine::Label> _text;
    Engine::Ref<Engine::SizeFitter> _contentSizeFitter;
    Engine::Vector2 _prevSize;
};

// Tells when it has given its object another size.
class GuildContentSizeFitter : public Engine::SizeFitter {
public:
    void OnRectChanged() override;

    Engine::Signal<Engine::Vector2> OnSizeChanged;
};

// An arrow that leads somewhere, or doesn't now.
class ArrowController : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Enable() { Show(true); }
    void Disable() { Show(false); }

private:
    void Show(bool isActive) {
        _active->SetActive(isActive);
        _inActive->SetActive(!isActive);
    }

    Engine::Ref<Engine::SceneObject> _active, _inActive;
};

}  // namespace Tavrin::Omber::GUI::Guild
