#pragma once

namespace Engine {

class App;
class Registry;

// The engine's own component classes.
void RegisterEngine(Registry& classes);

// Makes the engine ready for a project, whose folders or bundles are among the assets' sources: the component classes
// that its data may name besides the engine's, what loads each kind of asset, and the layers, fonts, text icons, texts
// and mixer of project.json.
void OpenProject(App& app, void (*registerClasses)(Registry& classes));

}  // namespace Engine
