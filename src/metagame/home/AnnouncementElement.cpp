#include "metagame/home/AnnouncementElement.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "metagame/home/MinuteText.h"

namespace Tavrin::Omber::GUI {

void AnnouncementElement::Fields(Engine::FieldVisitor& v) {
    v("title", _title);
    v("timestamp", _timestamp);
    v("readMark", _readMark);
    v("unreadMark", _unreadMark);
    v("triangleNotExpand", _triangleNotExpand);
    v("triangleExpand", _triangleExpand);
    v("contentAnchor", _contentAnchor);
}

void AnnouncementElement::SetData(AnnouncementViewData viewData) {
    _viewData = std::move(viewData);
    _title->SetText(_viewData.title);
    _timestamp->SetText(MinuteText(_viewData.timestamp));
    SetReadStatus(_viewData.isReadBefore);
}

void AnnouncementElement::SetReadStatus(bool isRead) {
    _viewData.isReadBefore = isRead;
    _readMark->SetActive(isRead);
    _unreadMark->SetActive(!isRead);
}

void AnnouncementElement::Press() {
    if (_isExpanded) {
        if (endAction) endAction();
        SetExpanded(false);
    } else {
        SetReadStatus(true);
        if (showAction) showAction();
        SetExpanded(true);
    }
}

void AnnouncementElement::SetExpanded(bool isExpanded) {
    _isExpanded = isExpanded;
    _triangleExpand->SetActive(isExpanded);
    _triangleNotExpand->SetActive(!isExpanded);
}

// ---- The text ------------------------------------------------------------------------------------------------------

void AnnouncementElement::SetExpandContent(Engine::RectTransform& content) {
    constexpr float kContentWidth = 905, kMinimumHeight = 291, kAroundText = 100;
    content.SetSize(0, kContentWidth);
    _contentHeight = std::max(kMinimumHeight, Engine::PreferredSize(content.Object(), 1) + kAroundText);
    content.SetSize(1, _contentHeight);
    content.Object().SetParent(_contentAnchor.Get());
    content.SetLocalPosition({0, 0, 0});
    _content = &content;
}

void AnnouncementElement::RemoveExpandContent(Engine::SceneObject& parent) {
    if (!_content || !_isExpanded) return;
    _content->Object().SetParent(&parent);
    _content = nullptr;
    SetExpanded(false);
}

// The rows below make room for it, and take that back.
void AnnouncementElement::OnUpdate() {
    constexpr float kSeconds = 0.2f;
    const float aim = _content ? 1 : 0;
    if (_unfolded == aim) return;
    const float step = Clock().Delta() / kSeconds;
    _unfolded = _unfolded < aim ? std::min(aim, _unfolded + step) : std::max(aim, _unfolded - step);
    Part<Engine::LayoutSystem>().Mark(Object());
}

float AnnouncementElement::PreferredHeight() const {
    const float eased = _unfolded * (2 - _unfolded);
    return kHeight + eased * _contentHeight;
}

}  // namespace Tavrin::Omber::GUI
