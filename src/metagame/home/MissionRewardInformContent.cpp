/*
 * Fills a notice with a reward's name, picture and count, and shows it in the medium panel of the
 * common dialogs. ShowReward is no coroutine: it sets the content as soon as it is called and
 * leaves only the panel's own routine for the caller to run.
 */
#include "metagame/home/MissionRewardInformContent.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/ItemFigure.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI {

void MissionRewardInformContent::Fields(Engine::FieldVisitor& v) {
    v("_itemFigure", _itemFigure);
    v("_rewardName", _rewardName);
}

Tessel::Routine MissionRewardInformContent::ShowReward(const PageServices& services, const std::string& nameTerm,
                                                       const std::string& iconKey, int count) {
    SetContentName(nameTerm);
    SetItemWithIconKey(services.assets, iconKey, count);
    InformPanel& notice = *services.dialogs->informPanelMedium;
    // The handler keeps a reference to the audio presenter, which therefore has to live as long as
    // the handler.
    notice.AddEvent([&audio = services.audio] { audio.PlayGameAudio("quest_receive"); });
    return notice.Show(this, "Metagame/mail_got_button");
}

void MissionRewardInformContent::SetItemWithIconKey(Dunmore::IAssetSession& assetSession, const std::string& iconKey,
                                                    int count) {
    _itemFigure->DisplayCount(count);
    // The tables hold a general icon key; it is turned into the key of the middle size to fit the
    // asset type asked for.
    _itemFigure->ShowImage(assetSession, BrenvaleAssetType::ItemIconMid,
                           AssetNameRule::ItemIconKeyToMidIconKey(iconKey));
}

void MissionRewardInformContent::SetContentName(const std::string& term) { _rewardName->SetTerm(term); }

}  // namespace Tavrin::Omber::GUI
