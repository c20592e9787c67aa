/*
 * Plays a conversation line by line, from its end back to its beginning, and changes its language
 * in the middle when the player does. The asset factory is set up first and the avatars are loaded
 * through a queue, which this coroutine has to update by itself. Then the dialog box gets one line
 * at a time and is moved on each frame until the line is finished or the language changes.
 */
#include "app/samples/SamplePages.h"
#include "assets/AssetFactory.h"
#include "assets/LooseAssetLoader.h"
#include "assets/loading/BundleLoaderModel.h"
#include "async/executors/Coroutine.h"
#include "engine/assets/Assets.h"
#include "engine/render/Texture.h"
#include "engine/scene/PartOf.h"
#include "engine/text/Localization.h"
#include "quest/preload/DialogAsset.h"
#include "quest/talk/CutsceneUIGroup.h"
#include "quest/talk/DialogMaid.h"
#include "quest/talk/DialogNameManager.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::NextFrame;

Tessel::Routine RunTalkPage(App& app, SceneObject& page) {
    // Lives in this frame because the factory is set to work with it, and this coroutine does not
    // end by itself.
    AssetBundles::BundleLoaderModel queue;
    auto& factory = app.Part<AssetFactory>();
    factory.Initialize(queue);
    app.Part<SingletonIsBad>().AssetSessionForAssetFactory = LooseAssetLoader(app).CreateSession();
    auto& localization = app.Part<Localization>();
    // Asks for the language anew at each call, so loading again is enough to follow a change.
    const auto load = [&] {
        return app.Part<Assets>().Load<DialogAsset>(
            DialogNameManager::ConcateWithLocale("main_001_001", localization.Language()));
    };
    auto talk = load();
    if (!talk) throw Exception("nobody has anything to say");
    factory.AsyncLoadAssetFromBundle<Sprite>(BrenvaleAssetType::CharacterImage_AVATAR, talk->ReferenceAavatarImage,
                                             true, AssetBundles::TaskPriority::High);
    // The queue moves on only when it is updated here, and the talk waits until no task is left.
    for (; queue.TaskCount() > 0; co_yield NextFrame) queue.Update();

    page.Get<GamePlay::CutsceneUIGroup>()->SetFunctional(true);
    auto& box = PartOf<DialogMaid>(page, "Dialog");
    for (std::size_t line = 0;;) {
        box.SetDialogMessage(talk->Model[line]);
        // Remembered for this line, so that a later version tells of a change of language while it
        // is being spoken.
        const int version = localization.Version();
        for (; !box.IsFinished() && version == localization.Version(); co_yield NextFrame) {
            box.UpdateProgress(Tessel::Coroutine::Delta());
        }
        // A finished line leads to the next, and the last one to the first: of three, 2 is
        // followed by 0. When the language has changed instead, the number stays and the same line
        // begins again from the newly loaded talk.
        if (box.IsFinished()) line = (line + 1) % talk->Model.size();
        talk = load();
    }
}

}  // namespace Tavrin::Omber
