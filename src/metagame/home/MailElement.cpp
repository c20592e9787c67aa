#include "metagame/home/MailElement.h"

#include "data/design/AssetNameRule.h"
#include "engine/ui/Label.h"
#include "metagame/home/MinuteText.h"

namespace Tavrin::Omber::GUI {

void MailElement::Fields(Engine::FieldVisitor& v) {
    v("title", title);
    v("date", date);
    v("count", count);
    v("itemImage", itemImage.image);
}

void MailElement::DisplayMail(const MailElementViewData& mail, Dunmore::IAssetSession& assetSession) {
    title->SetText(mail.title);
    date->SetText(MinuteText(Clock().ToLocal(mail.date)));
    count->SetText("x" + std::to_string(mail.attachmentCount));
    count->SetEnabled(mail.attachmentCount > 0);
    itemImage.Show(assetSession, BrenvaleAssetType::ItemIconMid, AssetNameRule::ItemIconKeyToMidIconKey(mail.iconKey));
}

}  // namespace Tavrin::Omber::GUI
