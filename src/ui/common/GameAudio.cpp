/*
 * Builds the audio chain in its constructor: loaders first, then the source manager that uses
 * them, then the presenter over that manager, which finally receives the stored volumes.
 */
#include "ui/common/GameAudio.h"

#include "data/player/LocalStorage.h"
#include "engine/assets/Assets.h"
#include "engine/io/Preferences.h"
#include "ui/common/AudioLoaders.h"
#include "ui/common/AudioManagerPresenter.h"
#include "ui/common/AudioSourceManager.h"

namespace Tavrin::Omber::Common::Audio {

GameAudio::GameAudio(Engine::App& app)
    : _files(std::make_shared<SoundFiles>(app.Part<Engine::Assets>())),
      _music(
          std::make_shared<AssetFactoryAudioLoader>(app.Part<AssetFactory>(), BrenvaleAssetType::Audio_Music, _files)),
      _backEnd(&AudioSourceManager::CreateInstance()) {
    // What a quest has loaded ahead goes with it; menus and their tunes are found by name.
    _backEnd->SetSfxLoader(
        std::make_shared<AssetFactoryAudioLoader>(app.Part<AssetFactory>(), BrenvaleAssetType::Audio_SFX, _files));
    // The manager's interface takes these two as plain pointers, while the shared pointers that
    // own them are members here. The effects loader above is handed over as a shared pointer
    // instead.
    _backEnd->Initialize(_files.get(), _music.get());
    _presenter = std::make_unique<AudioManagerPresenter>(*_backEnd);

    const LocalStorage storage(app.Part<Engine::Preferences>(), app.Clock());
    _presenter->UpdateMusicVolume(storage.GetMusicVolume());
    _presenter->UpdateSFXVolume(storage.GetSFXVolume());
}

// Defined here because destroying the presenter's unique_ptr needs the complete type, which the
// header only declares.
GameAudio::~GameAudio() = default;

IAudioManagerPresenter& GameAudio::Presenter() { return *_presenter; }

}  // namespace Tavrin::Omber::Common::Audio
