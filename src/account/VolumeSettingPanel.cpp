#include "account/VolumeSettingPanel.h"

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace Tavrin::Omber::GUI {

void VolumeSettingPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("musicScrollbar", musicScrollbar);
    v("sfxScrollbar", sfxScrollbar);
    v("_musicHandle", _musicHandle);
    v("_sfxHandle", _sfxHandle);
    v("_musicOnSprite", _musicOnSprite);
    v("_musicOffSprite", _musicOffSprite);
    v("_sfxOnSprite", _sfxOnSprite);
    v("_sfxOffSprite", _sfxOffSprite);
}

void VolumeSettingPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    musicScrollbar->Changed.Connect(Owned(), [this](float value) { UpdateMusicVolume(value); });
    sfxScrollbar->Changed.Connect(Owned(), [this](float value) { UpdateSFXVolume(value); });
}

void VolumeSettingPanel::InitializeVolume(float musicVolume, float sfxVolume) {
    musicScrollbar->SetValue(musicVolume);
    sfxScrollbar->SetValue(sfxVolume);
    UpdateMusicVolume(musicVolume);
    UpdateSFXVolume(sfxVolume);
}

void VolumeSettingPanel::UpdateMusicVolume(float value) {
    OnUpdateMusicVolume.Raise(value);
    _musicHandle->SetSprite(value == 0 ? _musicOffSprite : _musicOnSprite);
}

void VolumeSettingPanel::UpdateSFXVolume(float value) {
    OnUpdateSFXVolume.Raise(value);
    _sfxHandle->SetSprite(value == 0 ? _sfxOffSprite : _sfxOnSprite);
}

}  // namespace Tavrin::Omber::GUI
