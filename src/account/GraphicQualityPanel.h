#pragma once

#include "account/ChoiceWindow.h"
#include "data/player/GraphicsQuality.h"

namespace Tavrin::Omber {

namespace GUI {

class IGraphicQualityView : public IChoiceView {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void UpdateCurrentQuality(GraphicsQuality quality) = 0;

    Engine::Signal<> OnHighQuality, OnMidQuality;
};

}  // namespace GUI

// How finely the game is drawn. The lowest quality isn't offered, and has no mark.
class GraphicQualityPanel final : public GUI::ChoiceWindow<GUI::IGraphicQualityView> {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        ChoiceWindow::Methods(m);
        m("OnHighButton", &GraphicQualityPanel::OnHighButton);
        m("OnMidButton", &GraphicQualityPanel::OnMidButton);
    }

    Tessel::Routine Enter() override { return EnterWindow(); }
    Tessel::Routine Leave() override { return LeaveScreen(); }
    void UpdateCurrentQuality(GraphicsQuality quality) override;

    void OnHighButton();
    void OnMidButton();

private:
    Engine::Ref<Engine::SceneObject> _highHighlight, _midHighlight;
};

}  // namespace Tavrin::Omber
