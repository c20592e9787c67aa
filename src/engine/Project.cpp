#include "engine/Project.h"

#include "engine/anim/Animation.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/render/Layers.h"
#include "engine/render/Render.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/text/Font.h"
#include "engine/text/Localization.h"
#include "engine/text/Text.h"
#include "engine/ui/Interface.h"

namespace Engine {

void RegisterEngine(Registry& classes) {
    RegisterColliders(classes);
    RegisterRender(classes);
    RegisterText(classes);
    RegisterInterface(classes);
    RegisterAnimation(classes);
    RegisterAudio(classes);
}

namespace {

std::vector<std::string> TextsOf(const Json& project, std::string_view kind) {
    const Json* const names = project.Find(kind);
    return names ? FromJson<std::vector<std::string>>(*names, {.file = "project.json"}) : std::vector<std::string>();
}

}  // namespace

std::vector<std::string> BundledTexts(const Assets& assets) {
    const auto text = assets.Read("project.json");
    if (!text) return {};
    const Json project = Json::Parse(*text, {.file = "project.json"});
    std::vector<std::string> texts = TextsOf(project, "bundledTexts");
    std::ranges::copy(TextsOf(project, "madeTexts"), std::back_inserter(texts));
    return texts;
}

void OpenProject(App& app, void (*registerClasses)(Registry& classes), bool withBundledTexts) {
    RegisterEngine(app.Part<Scenes>().Classes());
    registerClasses(app.Part<Scenes>().Classes());
    Assets& assets = app.Part<Assets>();
    AddRenderLoaders(assets);
    AddAnimationLoaders(assets);
    AddTemplateFiles(app);
    // These bring what loads their assets.
    app.Part<Audio>();
    app.Part<Fonts>();
    app.Part<Localization>();

    const auto text = assets.Read("project.json");
    if (!text) {
        Log::Warning("there is no project.json: fonts and layers are the engine's own");
        return;
    }
    try {
        const Json project = Json::Parse(*text, {.file = "project.json"});
        LayerTable layers = LayerTable::Current();  // a list that the project leaves out stays
        FromJson(project, layers, {.file = "project.json"});
        LayerTable::Use(std::move(layers));
        app.Part<Fonts>().Use(FromJson<TextProject>(project, {.file = "project.json"}));
        for (const std::string_view kind : {"texts", "bundledTexts", "madeTexts"}) {
            if (kind != "texts" && !withBundledTexts) continue;
            for (const std::string& name : TextsOf(project, kind)) {
                if (kind == "madeTexts" && !assets.Read("texts/" + name + ".json")) continue;  // not baked yet
                app.Part<Localization>().AddSource(assets.Load<LocalizationSource>(name));
            }
        }
        if (const Json* mixer = project.Find("mixer")) {
            app.Part<Audio>().Mixer().Use(FromJson<MixerProject>(*mixer, {.file = "project.json"}));
        }
    } catch (...) {
        Log::Error("project.json is used only in part: " + CurrentError()->Text());
    }
}

}  // namespace Engine
