#include "guild/members/GuildPersonView.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "guild/common/GuildUtility.h"

namespace Tavrin::Omber::GUI::Guild {

GuildPersonViewData::GuildPersonViewData(std::string memberId, const PersonData& person, const GameData& tables,
                                         Engine::Ticks now)
    : MemberId(std::move(memberId)),
      PortraitId(PortraitIdOf(tables.Avatars, person.AvatarId)),
      Name(person.Name),
      Level(person.Level),
      PrestigeLevel(GuildUtility::GetPrestigeLevel(tables.PrestigeLevels, person.Prestige)),
      Status(GuildMemberOnlineStatus::Create(now - person.LastUpdated)) {}

void GuildPersonElementView::Fields(Engine::FieldVisitor& v) {
    GuildListElementView::Fields(v);
    v("_icon", _icon.image);
    v("_name", _name);
    v("_level", _level);
    v("_prestigeLevelLocalize", _prestigeLevelLocalize);
    v("_loginStatusSwitcher", _loginStatusSwitcher);
}

void GuildPersonElementView::SetPerson(Dunmore::IAssetSession& assetSession, const GuildPersonViewData& data) {
    _icon.Show(assetSession, BrenvaleAssetType::CharacterPortrait,
               AssetNameRule::PortraitIdToPortraitImageName(data.PortraitId));
    _name->SetText(data.Name);
    _level->SetText(std::to_string(data.Level));
    _prestigeLevelLocalize->Set("level", std::to_string(data.PrestigeLevel));
    _loginStatusSwitcher->Show(data.Status);
}

}  // namespace Tavrin::Omber::GUI::Guild
