#pragma once

#include <string>

#include "ui/shell/PanelContents.h"
#include "ui/shell/ScreenPanel.h"

class HintPanel;
namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI {

// Says that the id was copied.
class CopyCompleteContent final : public PanelContent {};

class ISidPanelView {
public:
    virtual ~ISidPanelView() = default;
    // Until the player has closed it.
    virtual Tessel::Routine Show(std::string playerSid) = 0;
};

// The id by which others find a player, to be copied.
class SidPanel final : public ScreenPanel, public ISidPanelView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("OnCopyButton", &SidPanel::OnCopyButton);
        m("OnCloseButton", &SidPanel::OnCloseButton);
    }

    Tessel::Routine Show(std::string playerSid) override;

    void OnCopyButton();
    void OnCloseButton();

private:
    Engine::Ref<Engine::Label> _sidText;
    Engine::Ref<CopyCompleteContent> _copyCompleteContent;
    Engine::Ref<HintPanel> _hintPanel;
    bool _leave = false;
};

}  // namespace Tavrin::Omber::GUI
