#pragma once

#include "account/VolumeSettingPanel.h"

namespace Tavrin::Omber {
class ILocalStorage;
}

namespace Tavrin::Omber::GUI {

// How loud the game is. Each movement of a slider is heard at once, and kept.
class VolumeSettingPresenter {
public:
    // All outlive it. What was kept is heard from now on.
    VolumeSettingPresenter(IVolumeSettingView& view, Common::Audio::IAudioManagerPresenter& audioManagerPresenter,
                           ILocalStorage& localStorage);

    Tessel::Routine Run();

private:
    void ApplyStored();
    void SetMusicVolume(float volume);
    void SetSFXVolume(float volume);

    IVolumeSettingView& _view;
    Common::Audio::IAudioManagerPresenter& _audioManagerPresenter;
    ILocalStorage& _localStorage;
    bool _leaveFlag = false;
    float _initMusicVolume = 1, _initSFXVolume = 1;  // when the window opened
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
