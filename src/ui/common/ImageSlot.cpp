#include "ui/common/ImageSlot.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "async/composable/ExecuterTable.h"
#include "async/executors/Coroutine.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void ImageSlot::Show(Dunmore::IAssetSession& session, BrenvaleAssetType type, std::string key) {
    ExecuterTable::AlwaysRunExecutor().Run(Load(session, type, std::move(key)));
}

Routine ImageSlot::Load(Dunmore::IAssetSession& session, BrenvaleAssetType type, std::string key) {
    if (std::pair asked(type, key); _asked != asked) {
        _asked = std::move(asked);
        ShowMissing(_missing);
    }
    _turn = std::make_shared<Turn>();
    return Run(_turn, image, AssetTypeToBundleNameConverter::LoadAsset<Engine::Sprite>(session, type, key));
}

void ImageSlot::Clear() {
    _turn.reset();
    _asked = {};
    ShowMissing(_missing == Missing::Keep ? Missing::Hide : _missing);
}

void ImageSlot::ShowMissing(Missing how) {
    if (!image || how == Missing::Keep) return;
    image->SetSprite(nullptr);
    image->SetEnabled(how == Missing::Empty);
}

Routine ImageSlot::Run(std::weak_ptr<const Turn> turn, Engine::Ref<Engine::Image> image,
                       Tessel::MonadPtr<Engine::AssetRef<Engine::Sprite>> load) {
    Tessel::Coroutine job(load->Do());
    for (;; co_yield Tessel::NextFrame) {
        if (turn.expired()) co_return;
        try {
            job.Resume(Tessel::Coroutine::Delta());
        } catch (...) {  // is the load's error by now
        }
        if (job.Finished()) break;
    }
    if (load->Error()) {
        Engine::Log::Error(load->Error()->Text());
    } else if (load->Result() && image && !turn.expired()) {
        image->SetSprite(load->Result());
        image->SetEnabled(true);
    }
}

}  // namespace Tavrin::Omber::GUI
