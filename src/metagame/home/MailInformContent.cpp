#include "metagame/home/MailInformContent.h"

#include "data/design/AssetNameRule.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/shell/ItemFigure.h"

namespace Tavrin::Omber::GUI {

void MailInformContent::Fields(Engine::FieldVisitor& v) {
    v(Engine::Key("itemFigure").Optional(), itemFigure);
    v(Engine::Key("itemGlowImage").Optional(), itemGlowImage);
    v(Engine::Key("itemGlowFX").Optional(), itemGlowFX);
    v("mailTitle", mailTitle);
    v("mailContent", mailContent);
}

void MailInformContent::SetTitle(const std::string& text) { mailTitle->SetText(text); }

void MailInformContent::SetContent(const std::string& text) { mailContent->SetText(text); }

void MailInformContent::ShowItemWithIconKey(Dunmore::IAssetSession& assetSession, const std::string& iconKey,
                                            int count) {
    if (!itemFigure) return;
    itemFigure->Object().SetActive(true);
    itemFigure->DisplayCount(count);
    itemFigure->ShowImage(assetSession, BrenvaleAssetType::ItemIconMid,
                          AssetNameRule::ItemIconKeyToMidIconKey(iconKey));
}

void MailInformContent::EndShow() {
    SetGlow(true);
    if (itemFigure) itemFigure->Object().SetActive(false);
    PanelContent::EndShow();
}

void MailInformContent::SetGlow(bool glows) {
    if (itemGlowImage) itemGlowImage->SetEnabled(glows);
    if (itemGlowFX) itemGlowFX->SetActive(glows);
}

}  // namespace Tavrin::Omber::GUI
