/*
 * Ties two volume sliders to groups of the mixer and a dropdown to the game's language. Everything
 * after the setup happens in the handlers, while the routine itself just yields each frame. It
 * must not return, because the connections are a local of the coroutine and go with it.
 */
#include "app/WidgetsPage.h"

#include <algorithm>

#include "app/SamplePages.h"
#include "engine/audio/Audio.h"
#include "engine/text/Localization.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"

namespace Tavrin::Omber {

using namespace Engine;

namespace {

// In the order of the page's list.
constexpr std::string_view kLanguages[] = {"English", "Chinese (Traditional)", "Chinese (Simplified)", "Japanese",
                                           "Korean"};

}  // namespace

Tessel::Routine RunWidgetsPage(App& app, SceneObject& page) {
    Connections connections;
    Mixer& mixer = app.Part<Audio>().Mixer();
    const auto follow = [&](const char* slider, const char* group) {
        auto& volume = PartOf<Slider>(page, slider);
        // The group's name is captured as a pointer, which holds because both callers pass string
        // literals.
        volume.Changed.Connect(connections, [&mixer, group](float value) { mixer.SetVolume(group, value); });
        // The slider's present value is applied at once, so the mixer agrees with the page before
        // anybody moves it.
        mixer.SetVolume(group, volume.Value());
    };
    follow("Settings/Rows/Music/Slider", "Main");
    follow("Settings/Rows/Sound/Slider", "SFX");

    auto& localization = app.Part<Localization>();
    auto& language = PartOf<Dropdown>(page, "Settings/Rows/Language");
    // The dropdown's index is the place in kLanguages, so "Japanese" selects 3. It is set before
    // the handler is connected, so showing the current language doesn't set it again.
    language.SetSelected(static_cast<int>(std::ranges::find(kLanguages, localization.Language()) - kLanguages));
    language.Changed.Connect(connections, [&](int index) { localization.SetLanguage(kLanguages[index]); });
    for (;;) co_yield Tessel::NextFrame;
}

}  // namespace Tavrin::Omber
