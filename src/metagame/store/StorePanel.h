#pragma once

#include "metagame/store/IStoreView.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/UIPanel.h"

class IRootBackgroundPanel;
class TabControl;

namespace Engine {
class RectTransform;
}
namespace Tavrin::Omber::Common::Audio {
struct PresetMusicPlayingArgs;
}

namespace Tavrin::Omber::GUI {

class StorePanel final : public UIPanel, public PagePart, public IStoreView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;
    void Select(int idx) override;
    void EnableEventStore() override { ShowEventStore(true); }
    void DisableEventStore() override { ShowEventStore(false); }
    void EnableReadItemStoreTip() override { _readItemStoreTip->SetActive(true); }
    void DisableReadItemStoreTip() override { _readItemStoreTip->SetActive(false); }
    void EnableReadMysteryStoreTip() override { _readMysteryStoreTip->SetActive(true); }
    void DisableReadMysteryStoreTip() override { _readMysteryStoreTip->SetActive(false); }
    void EnableReadGemStoreTip() override { _readGemStoreTip->SetActive(true); }
    void DisableReadGemStoreTip() override { _readGemStoreTip->SetActive(false); }

private:
    void ShowEventStore(bool isOpen);
    // From where the last piece has come to: they are two arrangements of one tune.
    void PlayMusic(Common::Audio::PresetMusicPlayingArgs music) const;

    Engine::Ref<TabControl> _tabControl;
    Engine::Ref<Engine::RectTransform> _tabBanner;  // hangs below the last sign
    Engine::Ref<Engine::SceneObject> _eventStoreTab;
    Engine::Ref<Engine::SceneObject> _readItemStoreTip, _readMysteryStoreTip, _readGemStoreTip;
    Engine::Ref<IRootBackgroundPanel> _backgroundPanel;  // may be none
};

}  // namespace Tavrin::Omber::GUI
