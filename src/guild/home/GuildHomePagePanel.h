#pragma once

#include "guild/home/GuildJoinedHomePresenter.h"
#include "ui/shell/UIPanel.h"

class IRootBackgroundPanel;

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI::Guild {

class GuildHomePagePanel final : public UIPanel, public IGuildHomeView {
public:
    static constexpr int GUILD_NAME_MAX_LENGTH = 16;

    // While the page is here, nothing of the background flies where its table stands.
    void Initialize(Engine::Ref<IRootBackgroundPanel> backgroundPanel) { _backgroundPanel = backgroundPanel; }
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("ShowInfo", &GuildHomePagePanel::ShowInfo); }

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void SetGuildName(const std::string& name) override;
    void SetInfoTipIconStatus(bool active) override { _infoEffect->SetActive(active); }

    // For its button.
    void ShowInfo() { OnGuildInfoBtnClicked.Raise(); }

private:
    Engine::Ref<Engine::Label> _guildName;
    Engine::Ref<Engine::SceneObject> _infoEffect;
    Engine::Ref<IRootBackgroundPanel> _backgroundPanel;  // may be none
};

}  // namespace Tavrin::Omber::GUI::Guild
