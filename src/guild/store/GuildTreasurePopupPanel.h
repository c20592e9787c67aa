#pragma once

#include <vector>

#include "guild/store/GuildTreasureOpenListPopupPanel.h"

namespace Tavrin::Omber::GUI::Guild {

// Stands on an animated chest, whose clip calls it when what is inside is to come out.
class GuildTreasureAnimationTriggerFunction final : public Engine::Component {
public:
    static void Methods(Engine::MethodList& m) {
        m("EnableTreasureListTrigger", &GuildTreasureAnimationTriggerFunction::EnableTreasureListTrigger);
    }
    void EnableTreasureListTrigger() { OnEnableTreasureListTrigger.Raise(); }

    Engine::Signal<> OnEnableTreasureListTrigger;
};

// A chest opens, and what was in it comes out. Each chest has a popup of its own.
class GuildTreasurePopupPanel final : public PopupPanel, public IGuildTreasurePopupView, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnEnable() override;
    void OnDisable() override { _whileEnabled.Disconnect(); }
    void OnUpdate() override { _animationExecutor.Resume(Clock().Delta()); }

    // Until the chest has gone; the list stays.
    Tessel::Routine OpenGuildTreasureBox(std::vector<GuildTreasureItemViewData> treasureItems) override;
    Tessel::Routine CloseGuildTreasureBox() override;

private:
    static constexpr int BASE_LAYER = 0;

    Tessel::Routine PlayTreasureBoxAnimation();
    Tessel::Routine ShowReceivedTreasureList(std::vector<GuildTreasureItemViewData> treasureItems);
    void ShowChest(bool isShown);

    Engine::Ref<Engine::Image> _treasureBackground;
    Engine::Ref<Engine::SceneObject> _treasureAnimation;
    Engine::Ref<GuildTreasureAnimationTriggerFunction> _animationTrigger;
    Engine::Ref<GuildTreasureOpenListPopupPanel> _openListPopup;

    bool _animationEventTriggered = false;
    Engine::Connections _whileEnabled;
    Tessel::Executor _animationExecutor{*this};
};

}  // namespace Tavrin::Omber::GUI::Guild
