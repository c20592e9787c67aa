#pragma once

#include <string>

#include "async/executors/Routine.h"
#include "engine/ui/Label.h"
#include "ui/shell/PanelContents.h"

// What the dialogs of a quest say.
class GamePlayCheckContent : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override { v("content", content); }
    void SetContent(std::string text) { content->SetText(std::move(text)); }
    bool IsShown() const { return Object().IsActiveSelf(); }
    // While a dialog shows it, whatever else there is to say waits for the answer.
    static Tavrin::Tessel::Routine UntilFree(Engine::Ref<GamePlayCheckContent> content) {
        while (content && content->IsShown()) co_yield Tavrin::Tessel::NextFrame;
    }

private:
    Engine::Ref<Engine::Label> content;
};
