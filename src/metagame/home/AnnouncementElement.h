#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/Layout.h"

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI {

struct AnnouncementViewData {
    std::string id, title, content;
    Engine::Ticks timestamp = 0;  // in local time
    bool isReadBefore = false;
};

// A piece of news in the list: a line, below which its text unfolds when it is pressed. The list has one such text, and
// lends it to the row that is open.
class AnnouncementElement final : public Engine::Component, public Engine::ILayoutElement {
public:
    std::function<void()> showAction, endAction;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("Press", &AnnouncementElement::Press); }
    void OnUpdate() override;

    void SetData(AnnouncementViewData viewData);
    const AnnouncementViewData& Data() const { return _viewData; }
    void SetReadStatus(bool isRead);
    // Opens or closes it, for its button.
    void Press();
    bool IsExpanded() const { return _isExpanded; }

    void SetExpandContent(Engine::RectTransform& content);
    // Gives the text back, if it is here.
    void RemoveExpandContent(Engine::SceneObject& parent);

    float MinWidth() const override { return kWidth; }
    float PreferredWidth() const override { return kWidth; }
    float MinHeight() const override { return PreferredHeight(); }
    float PreferredHeight() const override;
    int LayoutPriority() const override { return 1; }

private:
    static constexpr float kWidth = 964, kHeight = 175;

    void SetExpanded(bool isExpanded);

    AnnouncementViewData _viewData;
    Engine::Ref<Engine::Label> _title, _timestamp;
    Engine::Ref<Engine::SceneObject> _readMark, _unreadMark, _triangleNotExpand, _triangleExpand, _contentAnchor;
    bool _isExpanded = false;
    Engine::Ref<Engine::RectTransform> _content;
    float _contentHeight = 0;
    float _unfolded = 0;  // the part of the text that has room by now
};

}  // namespace Tavrin::Omber::GUI
