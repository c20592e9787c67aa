#include "ui/shell/ItemPopup.h"

#include "async/executors/Defer.h"
#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/RankStars.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void ItemPopup::Fields(Engine::FieldVisitor& v) {
    v("_title", _title);
    v("_description", _description);
    v("_icon", _icon.image);
    v("_stars", _stars);
}

Routine ItemPopup::Show(std::string titleTermKey, std::string descriptionTermKey, std::string itemIconKey, int rank) {
    if (!IsPresent()) co_return;
    const std::shared_ptr<Dunmore::IAssetSession> assets = Services().assets.CreateChild();
    const Tessel::Defer close([&] {
        _icon.Clear();
        assets->Release();
        if (IsPresent()) Object().SetActive(false);
    });
    _leave = false;
    Object().SetActive(true);
    _title->SetTerm(titleTermKey);
    _description->SetTerm(descriptionTermKey);
    _stars->Show(rank);
    _icon.Show(*assets, BrenvaleAssetType::ItemIconMid, AssetNameRule::ItemIconKeyToMidIconKey(itemIconKey));
    Services().audio.PlayGameAudio("item_pop");
    {
        const Common::BackGuard back(Services().backButton, [popup = Engine::Ref(this)] { popup->Close(); });
        while (!_leave && IsPresent()) co_yield Tessel::NextFrame;
    }
    Services().audio.PlayGameAudio("cancel");
}

}  // namespace Tavrin::Omber::GUI
