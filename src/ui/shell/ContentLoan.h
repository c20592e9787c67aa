#pragma once

#include "engine/core/Referable.h"
#include "engine/scene/SceneObject.h"
#include "ui/shell/IPanelContent.h"

// A content in the hands of a dialog. At its end the content goes home, hidden.
class ContentLoan {
public:
    // Without a content, or a place for it, nothing is lent.
    ContentLoan(Engine::Ref<IPanelContent> content, Engine::SceneObject* contentAnchor);
    ContentLoan(const ContentLoan&) = delete;
    ~ContentLoan();

private:
    Engine::Ref<IPanelContent> _content;
    Engine::Ref<Engine::SceneObject> _originalParent;
    bool _hadParent = false;
};
