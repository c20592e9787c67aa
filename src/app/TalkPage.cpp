/*
 * Loads one dialog in the player's language and plays its messages in an endless round. The
 * avatar's picture is requested through the asset factory, whose queue is worked off frame by
 * frame before the first message is set. After that the routine only feeds time to the dialog box
 * and moves on when the box has finished. It has no end of its own, so whoever runs it decides
 * when it stops.
 */
#include "app/TalkPage.h"

#include "app/SamplePages.h"
#include "assets/AssetFactory.h"
#include "assets/LooseAssetLoader.h"
#include "assets/loading/BundleLoaderModel.h"
#include "async/executors/Coroutine.h"
#include "engine/assets/Assets.h"
#include "engine/render/Texture.h"
#include "engine/text/Localization.h"
#include "quest/preload/DialogAsset.h"
#include "quest/talk/CutsceneUIGroup.h"
#include "quest/talk/DialogMaid.h"
#include "quest/talk/DialogNameManager.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::NextFrame;

Tessel::Routine RunTalkPage(App& app, SceneObject& page) {
    AssetBundles::BundleLoaderModel queue;
    auto& factory = app.Part<AssetFactory>();
    factory.Initialize(queue);
    app.Part<SingletonIsBad>().AssetSessionForAssetFactory = LooseAssetLoader(app).CreateSession();
    const std::string& language = app.Part<Localization>().Language();
    // The locale is part of the asset's name, so a language without this dialog ends in the
    // exception below.
    const auto talk =
        app.Part<Assets>().Load<DialogAsset>(DialogNameManager::ConcateWithLocale("main_001_001", language));
    if (!talk) throw Exception("nobody has anything to say");
    factory.AsyncLoadAssetFromBundle<Sprite>(BrenvaleAssetType::CharacterImage_AVATAR, talk->ReferenceAavatarImage,
                                             true, AssetBundles::TaskPriority::High);
    // The queue is local and moves only when updated here, once a frame until no task is left.
    for (; queue.TaskCount() > 0; co_yield NextFrame) queue.Update();

    page.Get<GamePlay::CutsceneUIGroup>()->SetFunctional(true);
    auto& box = PartOf<DialogMaid>(page, "Dialog");
    // The index wraps around: with three messages it goes 0, 1, 2 and then 0 again.
    for (std::size_t i = 0;; i = (i + 1) % talk->Model.size()) {
        box.SetDialogMessage(talk->Model[i]);
        for (; !box.IsFinished(); co_yield NextFrame) box.UpdateProgress(Tessel::Coroutine::Delta());
    }
}

}  // namespace Tavrin::Omber
