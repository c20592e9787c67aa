#pragma once

#include <optional>

#include "async/executors/Routine.h"
#include "ui/shell/ContentLoan.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::Omber::GUI::Guild {

class PopupPanel;

class IPopupView {
public:
    virtual ~IPopupView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // Borrowed for as long as the popup is shown.
    virtual void SetContent(Engine::Ref<IPanelContent> content) = 0;

    Engine::Signal<PopupPanel&> OnEnterStart, OnEnterEnd, OnLeaveStart, OnLeaveEnd;
};

// Base of the guild's popups.
class PopupPanel : public UIPanel, public IPopupView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void SetContent(Engine::Ref<IPanelContent> content) override;
    void ClearContent();

private:
    Engine::Ref<Engine::SceneObject> _contentAnchor;  // none in popups that borrow nothing
    Engine::Ref<IPanelContent> _panelContent;
    std::optional<ContentLoan> _loan;  // while it is shown
};

}  // namespace Tavrin::Omber::GUI::Guild
