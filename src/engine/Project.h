#pragma once

#include <string>
#include <vector>

namespace Engine {

class App;
class Assets;
class Registry;

// The engine's own component classes.
void RegisterEngine(Registry& classes);

// Makes the engine ready for a project, whose folders or bundles are among the assets' sources: the component classes
// that its data may name besides the engine's, what loads each kind of asset, and the layers, fonts, text icons, texts
// and mixer of project.json. Its bundled texts may come later.
void OpenProject(App& app, void (*registerClasses)(Registry& classes), bool withBundledTexts = true);

// The names of the sources of those texts.
std::vector<std::string> BundledTexts(const Assets& assets);

}  // namespace Engine
