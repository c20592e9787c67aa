#include "app/Content.h"

#include "app/Classes.h"
#include "app/Main.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber {

using namespace Engine;

void OpenContent(App& app, const std::string& content, const std::string& baked, bool withBundledTexts) {
    Assets& assets = app.Part<Assets>();
    assets.AddSource(std::make_shared<FolderSource>(baked));
    assets.AddSource(std::make_shared<FolderSource>(content));
    OpenProject(app, RegisterGame, withBundledTexts);
    AddGameLoaders(app);
}

void ChooseLanguage(App& app, std::string name) {
    Localization& texts = app.Part<Localization>();
    for (const std::string& language : texts.Languages()) {
        if (LanguageName::ToCode(language) == name) name = language;
    }
    texts.SetLanguage(name);
    if (texts.Language() != name) throw Exception("there are no texts in the language \"" + name + "\"");
}

void StartMain(App& app) {
    const SceneObject* const first = Instantiate(app.Part<Assets>().Load<Template>("pages/first"));
    Main* const main = first ? first->Get<Main>() : nullptr;
    if (!main) throw Exception("the game's first page can't be shown; the log says why");
    main->SetApp(app);
}

}  // namespace Tavrin::Omber
