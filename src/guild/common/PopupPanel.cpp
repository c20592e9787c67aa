#include "guild/common/PopupPanel.h"

#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::Routine;

void PopupPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v(Engine::Key("_contentAnchor").Optional(), _contentAnchor);
}

Routine PopupPanel::Enter() {
    if (!IsPresent()) co_return;
    OnEnterStart.Raise(*this);
    _loan.emplace(_panelContent, _contentAnchor.Get());
    co_yield UIPanelExtensions::PlayEnter(this);
    if (IsPresent()) OnEnterEnd.Raise(*this);
}

Routine PopupPanel::Leave() {
    if (!IsPresent()) co_return;
    OnLeaveStart.Raise(*this);
    co_yield UIPanelExtensions::PlayLeave(this);
    _loan.reset();
    if (IsPresent()) OnLeaveEnd.Raise(*this);
}

void PopupPanel::SetContent(Engine::Ref<IPanelContent> content) {
    _panelContent = content;
    if (Object().IsActive()) _loan.emplace(_panelContent, _contentAnchor.Get());
}

void PopupPanel::ClearContent() {
    _loan.reset();
    _panelContent = nullptr;
}

}  // namespace Tavrin::Omber::GUI::Guild
