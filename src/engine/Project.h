#pragma once

namespace Engine {

class App;

// Makes the engine ready for a project, whose folders or bundles are among the assets' sources: the classes that data
// may name, what loads each kind of asset, and the layers, fonts, text icons, texts and mixer of project.json.
void OpenProject(App& app);

}  // namespace Engine
