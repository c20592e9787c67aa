#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "ui/shell/PanelContents.h"

// What the dialogs of a quest say.
class GamePlayCheckContent : public PanelContent {
public:
    void Fields(Engine::FieldVisitor& v) override { v("content", content); }
    void SetContent(std::string text) { content->SetText(std::move(text)); }

private:
    Engine::Ref<Engine::Label> content;
};
