#include "app/metagame/TeamPage.h"

#include "app/SamplePages.h"
#include "app/session/Session.h"
#include "assets/LooseAssetLoader.h"
#include "metagame/heroes/EditTeamPanel.h"

namespace Tavrin::Omber {

using namespace GUI;
using BattleModel::StoneType;

namespace {

SendPolicy SendingOf(const Session& session) {
    const DeviceViews& views = session.Device.Views;
    return {.overlay = views.loadingOverlay, .warning = views.warning.Get()};
}

EditTeamPanel& Initialized(const FightArrangementPagePanel& page, Dunmore::IAssetSession& assets,
                           Common::Audio::IAudioManagerPresenter& audio) {
    auto& panel = PartOf<EditTeamPanel>(page.Object(), "EditTeam");
    panel.Initialize(assets, audio);
    return panel;
}

HeroViewData Hero(const std::string& model, int level, int rank, StoneType type) {
    const std::string look = model + "s" + std::to_string(std::max(rank, 3));
    return {.HeroId = model,
            .Summoned = true,
            .Type = type,
            .Level = level,
            .Rank = rank,
            .HeroNameKey = "CharacterName/" + model,
            .CardKey = look,
            .RigKey = look,
            .OffsetKey = look + "_UIOffset",
            .ImageKey = look + "_SD",
            .TotemMidKey = model + "_M"};
}

}  // namespace

TeamPage::TeamPage(FightArrangementPagePanel& panel, IFunctionalView& functionalView, Session& session,
                   Dunmore::IAssetSession& assets)
    : _skillSets(session.GameData->Heroes, session.GameData->HeroSkills),
      _editTeam({.view = Initialized(panel, assets, session.Device.Audio()),
                 .skillSetSelectorView = PartOf<SkillSetSelectorView>(panel.Object(), "SkillSets"),
                 .skillSetSelector = _skillSets,
                 .heroTable = session.GameData->Heroes,
                 .user = session.User(),
                 .sending = SendingOf(session)}),
      Arrangement({.view = panel,
                   .editTeam = _editTeam,
                   .functionalView = functionalView,
                   .user = session.User(),
                   .levels = *session.Levels,
                   .teamLimits = session.GameData->TeamLimits,
                   .runtimePlayer = session.Device.RuntimePlayer,
                   .sending = SendingOf(session)}) {
    panel.Initialize(session.Device.Views.backButton);
}

Tessel::Routine RunTeamPage(Engine::App& app, Engine::SceneObject& page) {
    const std::vector<std::optional<HeroViewData>> heroes{
        Hero("h0003", 15, 3, StoneType::White), Hero("h0006", 14, 5, StoneType::Black),
        Hero("h0004", 12, 4, StoneType::Gold), Hero("h0005", 11, 1, StoneType::Gold),
        Hero("h0008", 8, 3, StoneType::White)};
    const auto assets = LooseAssetLoader(app).CreateSession();
    auto& team =
        Initialized(*page.Get<FightArrangementPagePanel>(), *assets, app.Part<Common::Audio::GameAudio>().Presenter());
    auto& skills = PartOf<SkillSetSelectorView>(page, "SkillSets");
    int place = EditTeamPanel::MY_ASSISTANT_INDEX;
    const auto choose = [&](int position) {
        place = position;
        team.ChangeSelectedTeamMember(position);
        skills.Show(team.GetBattlerAnchor(position));
        skills.SetSkillInfo({"h0006", SkillSetStatus::Normal, true, true});
    };
    Engine::Connections connections;
    team.OnSelectPosition.Connect(connections, choose);
    team.OnSelectTeam.Connect(connections, [&](int index) { team.ChangeSelectedTeamIndex(index); });
    team.OnSelectCandidate.Connect(
        connections, [&](int index) { team.DisplayTeamMemberAsset(place, heroes[static_cast<std::size_t>(index)]); });
    co_yield Tessel::NextFrame;  // the page has come
    team.DisplayCandidates(heroes);
    team.MarkCandidatesUsing({0, 1});
    team.ChangeSelectedTeamIndex(0);
    team.DisplayTeamMemberAsset(0, Hero("h0001", 17, 3, StoneType::Gold));
    team.DisplayTeamMemberAsset(1, Hero("h0002", 16, 3, StoneType::Black));
    team.DisplayTeamMemberAsset(2, heroes[0]);
    team.DisplayTeamMemberAsset(3, heroes[1]);
    team.DisplayTeamMemberAsset(4, heroes[3]);
    choose(place);
    for (;;) co_yield Tessel::NextFrame;
}

}  // namespace Tavrin::Omber
