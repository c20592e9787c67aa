/*
 * Ties the widgets of a settings page straight to the audio and the localization, without a
 * presenter between them. Each widget is first given the present value and then connected, so that
 * filling the page does not call the handlers. From then on a change of a slider or of the list
 * goes directly to the service behind it.
 */
#include <algorithm>

#include "app/samples/SamplePages.h"
#include "engine/scene/PartOf.h"
#include "engine/text/Localization.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"
#include "ui/common/GameAudio.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Common::Audio;

namespace {

// In the order of the page's list.
constexpr std::string_view kLanguages[] = {"English", "Chinese (Traditional)", "Chinese (Simplified)", "Japanese",
                                           "Korean"};

}  // namespace

Tessel::Routine RunWidgetsPage(App& app, SceneObject& page) {
    Connections connections;
    auto& audio = app.Part<GameAudio>().Presenter();
    // Started before the sliders are read, so the music slider has an effect from the first touch.
    audio.PlayMusic(PresetMusicPlayingArgs::MenuMusicPresetArgs());  // something to hear
    auto& music = PartOf<Slider>(page, "Settings/Rows/Music/Slider");
    music.SetValue(audio.MusicVolume());
    music.Changed.Connect(connections, [&audio](float volume) { audio.UpdateMusicVolume(volume); });
    auto& sound = PartOf<Slider>(page, "Settings/Rows/Sound/Slider");
    sound.SetValue(audio.SFXVolume());
    sound.Changed.Connect(connections, [&audio](float volume) { audio.UpdateSFXVolume(volume); });

    auto& localization = app.Part<Localization>();
    auto& language = PartOf<Dropdown>(page, "Settings/Rows/Language");
    // The distance from the start of the array is the place in the list: English gives 0, Korean
    // 4. The handler below goes the other way with the same array.
    language.SetSelected(static_cast<int>(std::ranges::find(kLanguages, localization.Language()) - kLanguages));
    language.Changed.Connect(connections, [&](int index) { localization.SetLanguage(kLanguages[index]); });
    // Does not end, because the connections live in this frame and would go with it.
    for (;;) co_yield Tessel::NextFrame;
}

}  // namespace Tavrin::Omber
