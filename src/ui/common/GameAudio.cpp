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
      _backEnd(&AudioSourceManager::CreateInstance()) {
    _backEnd->SetSfxLoader(_files);
    _backEnd->Initialize(_files.get(), _files.get());
    _presenter = std::make_unique<AudioManagerPresenter>(*_backEnd);

    const LocalStorage storage(app.Part<Engine::Preferences>(), app.Clock());
    _presenter->UpdateMusicVolume(storage.GetMusicVolume());
    _presenter->UpdateSFXVolume(storage.GetSFXVolume());
}

GameAudio::~GameAudio() = default;

IAudioManagerPresenter& GameAudio::Presenter() { return *_presenter; }

}  // namespace Tavrin::Omber::Common::Audio
