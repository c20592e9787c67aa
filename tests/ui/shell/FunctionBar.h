#pragma once

#include "ui/shell/IFunctionalView.h"

// The bar below the pages, which only knows where it has a red dot.
struct FunctionBar : Tavrin::Omber::GUI::IFunctionalView {
    bool hasStoreTip = false, hasSummonTip = false, hasGuildTip = false;
    Tavrin::Tessel::Routine Enter() override { return {}; }
    Tavrin::Tessel::Routine Leave() override { return {}; }
    void Select(int) override {}
    void SetSecondaryButton(bool) override {}
    void SetAdventureBallInteractable(bool) override {}
    void EnableAdventureBallMain() override {}
    void EnableAdventureBallFight() override {}
    void PlayGoFightAudio() override {}
    void EnableResonateTip() override {}
    void DisableResonateTip() override {}
    void EnableGuildTip() override { hasGuildTip = true; }
    void DisableGuildTip() override { hasGuildTip = false; }
    void EnableSummonTip() override { hasSummonTip = true; }
    void DisableSummonTip() override { hasSummonTip = false; }
    void EnableStoreTip() override { hasStoreTip = true; }
    void DisableStoreTip() override { hasStoreTip = false; }
};
