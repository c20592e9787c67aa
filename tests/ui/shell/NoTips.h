#pragma once

#include "ui/shell/TipPresenter.h"

// Nothing is new. Others override what is.
struct NoTips : Tavrin::Omber::GUI::ITipPresenter {
    bool CheckCharacterTipStatus() const override { return false; }
    bool CheckSummonTipStatus() const override { return false; }
    bool CheckStoreTipStatus() const override { return false; }
    bool CheckGuildTipStatus() const override { return false; }
    bool CheckChapterTipStatus(Tavrin::Omber::ChapterCategory) const override { return false; }
    bool HasResonateTip(const std::string&) const override { return false; }
};
