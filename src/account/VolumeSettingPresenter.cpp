#include "account/VolumeSettingPresenter.h"

#include "data/player/LocalStorage.h"

namespace Tavrin::Omber::GUI {

VolumeSettingPresenter::VolumeSettingPresenter(IVolumeSettingView& view,
                                               Common::Audio::IAudioManagerPresenter& audioManagerPresenter,
                                               ILocalStorage& localStorage)
    : _view(view), _audioManagerPresenter(audioManagerPresenter), _localStorage(localStorage) {
    _view.OnConfirm.Connect(_connections, [this] { _leaveFlag = true; });
    _view.OnCancel.Connect(_connections, [this] {
        if (_leaveFlag) return;  // the choice is kept already
        SetMusicVolume(_initMusicVolume);
        SetSFXVolume(_initSFXVolume);
        _leaveFlag = true;
    });
    _view.OnUpdateMusicVolume.Connect(_connections, [this](float volume) { SetMusicVolume(volume); });
    _view.OnUpdateSFXVolume.Connect(_connections, [this](float volume) { SetSFXVolume(volume); });
    ApplyStored();
}

Tessel::Routine VolumeSettingPresenter::Run() {
    _leaveFlag = false;
    ApplyStored();
    // Before the sliders are set, which may round what was kept.
    _initMusicVolume = _audioManagerPresenter.MusicVolume();
    _initSFXVolume = _audioManagerPresenter.SFXVolume();
    _view.InitializeVolume(_initMusicVolume, _initSFXVolume);
    co_yield _view.Enter();
    while (!_leaveFlag) co_yield Tessel::NextFrame;
    co_yield _view.Leave();
}

void VolumeSettingPresenter::ApplyStored() {
    _audioManagerPresenter.UpdateMusicVolume(_localStorage.GetMusicVolume());
    _audioManagerPresenter.UpdateSFXVolume(_localStorage.GetSFXVolume());
}

void VolumeSettingPresenter::SetMusicVolume(float volume) {
    _audioManagerPresenter.UpdateMusicVolume(volume);
    _localStorage.SetMusicVolume(volume);
}

void VolumeSettingPresenter::SetSFXVolume(float volume) {
    _audioManagerPresenter.UpdateSFXVolume(volume);
    _localStorage.SetSFXVolume(volume);
}

}  // namespace Tavrin::Omber::GUI
