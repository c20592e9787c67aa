#pragma once

#include "account/ChoiceWindow.h"
#include "engine/data/AssetRef.h"

namespace Engine {
class Image;
class Slider;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class IVolumeSettingView : public IChoiceView {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    // From 0, which is silence, to 1.
    virtual void InitializeVolume(float musicVolume, float sfxVolume) = 0;

    Engine::Signal<float> OnUpdateMusicVolume, OnUpdateSFXVolume;
};

// A slider for the music and one for all other sounds. Their knobs show whether there is anything to be heard.
class VolumeSettingPanel final : public ChoiceWindow<IVolumeSettingView> {
public:
    Engine::Ref<Engine::Slider> musicScrollbar, sfxScrollbar;

    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;

    Tessel::Routine Enter() override { return EnterWindow(); }
    Tessel::Routine Leave() override { return LeaveScreen(); }
    void InitializeVolume(float musicVolume, float sfxVolume) override;

    void UpdateMusicVolume(float value);
    void UpdateSFXVolume(float value);

private:
    Engine::Ref<Engine::Image> _musicHandle, _sfxHandle;
    Engine::AssetRef<Engine::Sprite> _musicOnSprite, _musicOffSprite, _sfxOnSprite, _sfxOffSprite;
};

}  // namespace Tavrin::Omber::GUI
