#include "metagame/home/MailElement.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/Dates.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

void MailElement::Fields(Engine::FieldVisitor& v) {
    v("title", title);
    v("date", date);
    v("count", count);
    v("itemImage", itemImage.image);
}

void MailElement::DisplayMail(const MailElementViewData& mail, Dunmore::IAssetSession& assetSession) {
    constexpr std::size_t kToTheMinute = std::string_view("2026-05-12 18:04").size();
    title->SetText(mail.title);
    date->SetText(Engine::DateText(Clock().ToLocal(mail.date)).substr(0, kToTheMinute));
    count->SetText("x" + std::to_string(mail.attachmentCount));
    count->SetEnabled(mail.attachmentCount > 0);
    itemImage.Show(assetSession, BrenvaleAssetType::ItemIconMid, AssetNameRule::ItemIconKeyToMidIconKey(mail.iconKey));
}

}  // namespace Tavrin::Omber::GUI
