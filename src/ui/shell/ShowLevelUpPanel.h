#pragma once

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Button;
class LocalizedParams;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// Tells the player that he has reached another level.
class IShowLevelUpView {
public:
    virtual ~IShowLevelUpView() = default;
    // Until he has pressed the button.
    virtual Tessel::Routine ShowLevelUp(int levelOriginal, int levelAfter) = 0;
};

class ShowLevelUpPanel final : public Engine::Component, public PagePart, public IShowLevelUpView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;
    Tessel::Routine ShowLevelUp(int levelOriginal, int levelAfter) override;

private:
    void OnClick();

    Engine::Ref<Engine::LocalizedParams> _paramsManager;
    Engine::Ref<Engine::Button> _button;
    bool _leave = false;
};

}  // namespace Tavrin::Omber::GUI
