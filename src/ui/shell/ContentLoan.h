#pragma once

#include "async/executors/Defer.h"
#include "engine/core/Referable.h"
#include "engine/scene/SceneObject.h"
#include "ui/shell/IPanelContent.h"

// A content in the hands of a dialog. At its end the content goes home, hidden.
class ContentLoan {
public:
    // Without a content, or a place for it, nothing is lent.
    ContentLoan(const Engine::Ref<IPanelContent>& content, Engine::SceneObject* contentAnchor);

private:
    Tavrin::Tessel::Defer _giveBack;
};
