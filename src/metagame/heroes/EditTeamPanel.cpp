#include "metagame/heroes/EditTeamPanel.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "assets/records/UIOffsets.h"
#include "async/monads/ConcurrentMonad.h"
#include "engine/render/Texture.h"
#include "metagame/heroes/TeamCompositionViews.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/HeroSelectionScroll.h"

namespace Tavrin::Omber::GUI {

using AssetTypeToBundleNameConverter::LoadAsset;
using Tessel::Routine;

void EditTeamPanel::Fields(Engine::FieldVisitor& v) {
    v("_teamIndexView", _teamIndexView);
    v("_goldBattlerUiView", _battlerUiViews[0]);
    v("_blackBattlerUiView", _battlerUiViews[1]);
    v("_whiteBattlerUiView", _battlerUiViews[2]);
    v("_myAssistantUiView", _assistantUiViews[0]);
    v(Engine::Key("_friendAssistantUiView").Optional(), _assistantUiViews[1]);
    v("_heroSelectionScroll", _heroSelectionScroll);
}

void EditTeamPanel::OnCreate() {
    _teamIndexView->onTeamButtonClicked.Connect(Owned(), [this](int index) {
        Services().audio.PlayGameAudio("team_page");
        OnSelectTeam.Raise(index);
    });
    for (int position = 0; position <= FRIEND_ASSISTANT_INDEX; ++position) {
        TeamCompositionHeroUiView* const place = PlaceAt(position);
        if (!place) continue;
        place->onHeroImageClicked.Connect(Owned(), [this, position] {
            Services().audio.PlayGameAudio("team_field");
            OnSelectPosition.Raise(position);
        });
    }
    _heroSelectionScroll->OnClickCard.Connect(Owned(), [this](int index) {
        Services().audio.PlayGameAudio("team_char");
        OnSelectCandidate.Raise(index);
    });
}

void EditTeamPanel::OnDisable() {
    if (IsDying()) return;
    for (const auto& place : _assistantUiViews) {
        if (place) place->SetHeroSprite(nullptr);
    }
    if (_heroSelectionScroll) _heroSelectionScroll->Clear();
}

void EditTeamPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _assetSession = services.assets.CreateChild();
}

// ---- Candidates ----------------------------------------------------------------------------------------------------

void EditTeamPanel::DisplayCandidates(std::vector<std::optional<HeroViewData>> heroes) {
    _heroSelectionScroll->DisplayCards(std::move(heroes));
}
void EditTeamPanel::DisplayCandidatesLock() { _heroSelectionScroll->DisplayLock(); }
void EditTeamPanel::MarkCandidatesUsing(const std::vector<int>& indices) { _heroSelectionScroll->MarkUsing(indices); }
void EditTeamPanel::MakeCardVisible(int index) { _heroSelectionScroll->MakeCardVisible(index); }
void EditTeamPanel::ChangeCandidatesAt(int index, const HeroViewData& hero, bool isUsing) {
    _heroSelectionScroll->UpdateCard(index, hero, isUsing);
}

// ---- The team ------------------------------------------------------------------------------------------------------

TeamCompositionHeroUiView* EditTeamPanel::PlaceAt(int position) const {
    const auto index = static_cast<std::size_t>(position);
    if (index < kBattlers) return _battlerUiViews[index].Get();
    if (index < kBattlers + kAssistants) return _assistantUiViews[index - kBattlers].Get();
    return nullptr;
}

Engine::Vector3 EditTeamPanel::GetBattlerAnchor(int position) const {
    const TeamCompositionHeroUiView* const place = PlaceAt(position);
    return place ? place->GetSkillInfoButtonAnchor().Position() : Engine::Vector3();
}

void EditTeamPanel::DisplayTeamMemberAsset(int position, const std::optional<HeroViewData>& hero) {
    const auto index = static_cast<std::size_t>(position);
    if (index < kBattlers) {
        DisplayBattler(*_battlerUiViews[index], hero);
    } else if (PlaceAt(position)) {
        DisplayAssistant(index - kBattlers, hero);
    }
}

void EditTeamPanel::DisplayBattler(TeamCompositionBattlerUiView& place, const std::optional<HeroViewData>& hero) {
    if (!hero) {
        place.Reset();
        place.SetLevelText("Lv-");
        return;
    }
    place.SetLevelText("Lv" + std::to_string(hero->Level));
    place.UpdateRig(hero->OffsetKey, hero->RigKey);
}

void EditTeamPanel::DisplayAssistant(std::size_t index, const std::optional<HeroViewData>& hero) {
    auto& load = _lastLoadSdRequests[index];
    if (load) _executor.Remove(*load);
    load = nullptr;
    if (!hero) return _assistantUiViews[index]->SetHeroSprite(nullptr);
    load = _executor.Add(LoadAssistant(_assistantUiViews[index], _assetSession, *hero));
}

Routine EditTeamPanel::LoadAssistant(Engine::Ref<TeamCompositionAssistantUiView> place,
                                     std::shared_ptr<Dunmore::IAssetSession> session, HeroViewData hero) {
    const auto load = Tessel::Monad::WhenAll(
        LoadAsset<Engine::Sprite>(*session, BrenvaleAssetType::CharacterImage_SD, hero.ImageKey),
        LoadAsset<CharacterUIOffsetAsset>(*session, BrenvaleAssetType::UIOffset_Character, hero.OffsetKey));
    const auto [sprite, offsets] = co_yield load;
    place->SetHeroSprite(sprite);
    place->AdjustHeroImageTransform(offsets->Model.GetOffsetByType(CharacterUIOffset::Type::EditTeamAssistSD));
}

void EditTeamPanel::DisplayLimit(int position, TeamLimitRuleType type) {
    TeamCompositionHeroUiView* const place = PlaceAt(position);
    if (!place) return;
    place->SetLockActive(type != TeamLimitRuleType::Any);
    place->SetShowAsDark(type != TeamLimitRuleType::Any);
}

void EditTeamPanel::ChangeSelectedTeamIndex(int index) { _teamIndexView->SetTeamButtonAsSelected(index); }

void EditTeamPanel::ChangeSelectedTeamMember(int position) {
    for (int i = 0; i <= FRIEND_ASSISTANT_INDEX; ++i) {
        if (TeamCompositionHeroUiView* const place = PlaceAt(i)) place->SetSelectionIndicatorActive(i == position);
    }
}

void EditTeamPanel::Release() {
    _executor.Clear();
    for (const auto& place : _battlerUiViews) DisplayBattler(*place, std::nullopt);
    if (_assetSession) _assetSession->Release();
}

// ---- For lessons ---------------------------------------------------------------------------------------------------

Engine::RectTransform* EditTeamPanel::GetHeroCardRectTransform(int index) const {
    return _heroSelectionScroll->GetHeroCardRectTransform(index);
}
Engine::RectTransform& EditTeamPanel::GetMyAssistantRectTransform() const {
    return *_assistantUiViews[0]->Object().Rect();
}

}  // namespace Tavrin::Omber::GUI
