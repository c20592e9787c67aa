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

void ItemPopup::Initialize(Dunmore::IAssetSession& assetSession, Common::Audio::IAudioManagerPresenter& audioPresenter,
                           Common::IBackButtonRegister& backButtonRegister) {
    _assetSession = &assetSession;
    _audioPresenter = &audioPresenter;
    _backButtonRegister = &backButtonRegister;
}

Routine ItemPopup::Show(std::string titleTermKey, std::string descriptionTermKey, std::string itemIconKey, int rank) {
    return Run(this, std::move(titleTermKey), std::move(descriptionTermKey), std::move(itemIconKey), rank);
}

Routine ItemPopup::Run(Engine::Hold<ItemPopup> self, std::string titleTermKey, std::string descriptionTermKey,
                       std::string itemIconKey, int rank) {
    if (!self->IsPresent()) co_return;
    const std::shared_ptr<Dunmore::IAssetSession> assets = self->_assetSession->CreateChild();
    const Tessel::Defer close([&] {
        self->_icon.Clear();
        assets->Release();
        if (self->IsPresent()) self->Object().SetActive(false);
    });
    self->_leave = false;
    self->Object().SetActive(true);
    self->_title->SetTerm(titleTermKey);
    self->_description->SetTerm(descriptionTermKey);
    self->_stars->Show(rank);
    self->_loadExecutor.Clear();
    self->_loadExecutor.Add(
        self->_icon.Load(*assets, BrenvaleAssetType::ItemIconMid, AssetNameRule::ItemIconKeyToMidIconKey(itemIconKey)));
    self->_audioPresenter->PlayGameAudio("item_pop");
    {
        const Common::BackGuard back(*self->_backButtonRegister, [popup = Engine::Ref(&*self)] { popup->Close(); });
        while (!self->_leave && self->IsPresent()) co_yield Tessel::NextFrame;
    }
    self->_audioPresenter->PlayGameAudio("cancel");
}

}  // namespace Tavrin::Omber::GUI
