#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

// How many gems were given, and how many bought.
class GemDetailPanel : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Display(int systemGem, int purchasedGem);
    void EndDisplay() { Object().SetActive(false); }

private:
    Engine::Ref<Engine::Label> _systemGem, _purchasedGem;
};
