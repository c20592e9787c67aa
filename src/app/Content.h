#pragma once

#include <string>

namespace Engine {
class App;
}

namespace Tavrin::Omber {

// Opens the sample game's files: the folder that people write, and the one that omber-pack bakes from it. Who plays
// gets the bundled texts once he is logged in.
void OpenContent(Engine::App& app, const std::string& content, const std::string& baked, bool withBundledTexts = true);

// Says everything in this language, "Korean" or "ko_KR". Throws when there are no texts in it.
void ChooseLanguage(Engine::App& app, std::string name);

// Begins the game, with the component Main. Throws when not even its first page can be shown.
void StartMain(Engine::App& app);

}  // namespace Tavrin::Omber
