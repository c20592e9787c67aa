#pragma once

#include <functional>
#include <optional>

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/ContentLoan.h"

// Base of what lies over all pages until it is answered, one thing after the other. The answer closes it, or whoever
// drops its routine. It never waits for those who asked: they may sleep with their page by then.
class Dialog : public Engine::Component {
public:
    void OnLateUpdate() override;
    void OnDestroy() override { Close(); }
    bool IsShown() const { return _isShown; }
    // Until the dialog is free. Whoever had its last answer goes on first, and may end those who wait here.
    Tavrin::Tessel::Routine Turn() const;

protected:
    // Waits for its turn, and from the opening on for the answer.
    Tavrin::Tessel::Routine Run(std::function<void()> open);
    // The last step of every opening. Content and back key are the dialog's until it closes.
    void Begin(const Engine::Ref<IPanelContent>& content, Engine::SceneObject* contentAnchor,
               Tavrin::Omber::Common::IBackButtonRegister* backButtonRegister, std::function<void()> onBack);
    void End() { _isAnswered = true; }
    virtual void OnClose() = 0;

private:
    void Close();

    int _count = 0;  // openings so far
    bool _isShown = false;
    bool _isAnswered = false;
    // While it is shown.
    Tavrin::Omber::Common::BackGuard _back;
    std::optional<ContentLoan> _loan;
};
