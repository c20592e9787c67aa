#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Graphic.h"

namespace Tavrin::Omber::GUI {

// Darkens the page while one of the objects beside it is on, and takes the pointer from it. It comes and goes slowly
// enough that dialogs which follow each other don't flicker.
class DialogVeil : public Engine::Component, public Engine::IRaycastFilter {
public:
    float duration = 0.15f;  // seconds

    void Fields(Engine::FieldVisitor& v) override { v("duration", duration); }
    void OnEnable() override;
    void OnUpdate() override;
    bool Accepts(Engine::Vector2, const Engine::Camera*) const override { return IsNeeded(); }

private:
    bool IsNeeded() const;
};

}  // namespace Tavrin::Omber::GUI
