#include "metagame/store/StorePanel.h"

#include "async/executors/Executor.h"
#include "ui/common/PresetMusicPlayingArgs.h"
#include "ui/shell/RootBackgroundPanel.h"
#include "ui/shell/TabControl.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Common::Audio::PresetMusicPlayingArgs;
using Tessel::Routine;

void StorePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_tabControl", _tabControl);
    v("_tabBanner", _tabBanner);
    v("_eventStoreTab", _eventStoreTab);
    v("_readItemStoreTip", _readItemStoreTip);
    v("_readMysteryStoreTip", _readMysteryStoreTip);
    v("_readGemStoreTip", _readGemStoreTip);
    v(Engine::Key("_backgroundPanel").Optional(), _backgroundPanel);
}

void StorePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _tabControl->Initialize();
    _tabControl->OnSelected.Connect(Owned(), [this](int idx) {
        Services().audio.PlayGameAudio("store_page");
        OnSelect.Raise(idx);
    });
}

Routine StorePanel::Enter() {
    PlayMusic(PresetMusicPlayingArgs::StoreMusicPresetArgs());
    Tessel::Executor both;
    if (_backgroundPanel) {
        _backgroundPanel->ShowAll();
        both.Add(_backgroundPanel->EnterOrSwitch());
    }
    both.Add(UIPanelExtensions::PlayEnter(this));
    co_yield both.Join();
}

Routine StorePanel::Leave() {
    PlayMusic(PresetMusicPlayingArgs::MenuMusicPresetArgs());
    co_yield UIPanelExtensions::PlayLeave(this);
    if (_backgroundPanel) _backgroundPanel->HideAll();
}

void StorePanel::Select(int idx) { _tabControl->Select(idx); }

void StorePanel::ShowEventStore(bool isOpen) {
    _eventStoreTab->SetActive(isOpen);
    _tabBanner->SetAnchoredPosition({0, isOpen ? -328.2f : -181.7f});
}

void StorePanel::PlayMusic(PresetMusicPlayingArgs music) const {
    auto& audio = Services().audio;
    if (audio.IsPlaying(music.MusicType)) {
        music.Offset = audio.GetCurrentAudioTime(PresetMusicPlayingArgs::GetMusicTag(music.MusicType));
    }
    audio.PlayMusic(music);
}

}  // namespace Tavrin::Omber::GUI
