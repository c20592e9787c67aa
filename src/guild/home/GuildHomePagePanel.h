#pragma once

#include "guild/home/GuildJoinedHomePresenter.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class Label;
}

namespace Tavrin::Omber::GUI::Guild {

class GuildHomePagePanel final : public UIPanel, public IGuildHomeView {
public:
    static constexpr int GUILD_NAME_MAX_LENGTH = 16;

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
};

}  // namespace Tavrin::Omber::GUI::Guild
