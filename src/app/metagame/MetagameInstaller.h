#pragma once

#include <vector>

#include "app/session/SessionSteps.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}
namespace Tavrin::Omber::GUI {
class CommonDialogs;
class FightArrangementPagePanel;
class FunctionPanel;
class InformationPanel;
class TopMenuPanel;
}  // namespace Tavrin::Omber::GUI

class UIPanel;

namespace Tavrin::Omber {

class QuestListPanel;

// Stands in the scene of the menus, and knows its panels.
class MetagameInstaller final : public Engine::Component, public IMetagameInstaller {
public:
    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine Resolve(Session& session, Dunmore::IAssetSession& assets) override;

private:
    struct Metagame;

    static Tessel::Routine _OpenBlackCurtain(Engine::Ref<Engine::Image> curtain);

    Engine::Ref<GUI::CommonDialogs> _dialogs;
    Engine::Ref<GUI::FunctionPanel> _functionPanel;
    Engine::Ref<GUI::InformationPanel> _informationPanel;
    Engine::Ref<GUI::TopMenuPanel> _topMenuPanel;
    std::vector<Engine::Ref<UIPanel>> _tabPanels;  // home, heroes, guild, summon, store
    Engine::Ref<QuestListPanel> _regionQuestPagePanel;
    Engine::Ref<GUI::FightArrangementPagePanel> _fightArrangementPagePanel;
    Engine::Ref<Engine::Image> _blackCurtain;
};

}  // namespace Tavrin::Omber
