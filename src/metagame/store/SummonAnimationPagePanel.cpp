#include "metagame/store/SummonAnimationPagePanel.h"

#include <algorithm>
#include <random>

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "async/executors/Defer.h"
#include "async/util/AnimatorExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/core/Log.h"
#include "engine/render/Texture.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "metagame/store/HiddenStoneButtonView.h"
#include "metagame/store/RolledItemView.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/common/PresetMusicPlayingArgs.h"
#include "ui/common/SimpleUIMotion.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Common::BackGuard;
using Engine::Sprite;
using Tessel::Coroutine;
using Tessel::Executor;
using Tessel::NextFrame;
using Tessel::Routine;
using enum BrenvaleAssetType;

void HeroIconFX::Fields(Engine::FieldVisitor& v) { v("_heroIcon", _heroIcon); }

void HeroIconFX::SetHeroIcon(const Engine::AssetRef<Sprite>& sprite) const {
    _heroIcon->SetSprite(sprite);
    _heroIcon->SetEnabled(static_cast<bool>(sprite));
}

void SummonAnimationPagePanel::Tier::Fields(Engine::FieldVisitor& v) {
    v("rank", rank);
    v("touched", touched);
    v("opened", opened);
    v("heroIconFX", heroIconFX);
    v("soulFX", soulFX);
}

void SummonAnimationPagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_phase1", _phase1);
    v("_phase2", _phase2);
    v("_animator", _animator);
    v("stoneButtons", stoneButtons);
    v("rolledItemViews", rolledItemViews);
    v("rolledItemContainerAnchor", rolledItemContainerAnchor);
    v("_stones", _stones);
    v("_tiers", _tiers);
    v("_heroName", _heroName);
    v("_itemQuantityGO", _itemQuantityGO);
    v("_itemQuantityText", _itemQuantityText);
    v("_newHeroHint", _newHeroHint);
    v("_shiningFX", _shiningFX);
    v("heroBigImage", heroBigImage);
    v("_stars", _stars);
    v("_containerUiMotion", _containerUiMotion);
    v("movingCurve", movingCurve);
    v("duration", duration);
}

void SummonAnimationPagePanel::Methods(Engine::MethodList& m) {
    m("ClickBackground", &SummonAnimationPagePanel::ClickBackground);
    m("Skip", &SummonAnimationPagePanel::Skip);
}

void SummonAnimationPagePanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _assetSession = services.assets.CreateChild();
}

const SummonAnimationPagePanel::Tier& SummonAnimationPagePanel::TierOf(int rank) const {
    const auto tier = std::ranges::find(_tiers, rank, &Tier::rank);
    return tier == _tiers.end() ? _tiers.at(0) : *tier;
}

HiddenStoneButtonView& SummonAnimationPagePanel::StoneButton(std::size_t index) const {
    return *stoneButtons.at(stoneButtons.size() - _elements.size() + index);
}

Engine::RectTransform* SummonAnimationPagePanel::GetRolledItemRectTransform(int index) const {
    const auto place = static_cast<std::size_t>(index);
    return place < rolledItemViews.size() ? rolledItemViews[place]->Object().Rect() : nullptr;
}

Routine SummonAnimationPagePanel::Display(std::vector<SummonElementViewData> elements) {
    if (elements.empty()) co_return;
    const Tessel::Defer release([this] {
        _loads.Clear();
        _elements.clear();
        _assetSession->Release();
    });
    Object().SetActive(true);
    Prepare(std::move(elements));
    _loads.Add(Load());
    Services().audio.PlayMusic(Common::Audio::PresetMusicPlayingArgs::SummonMusicPresetArgs());
    co_yield UIPanelExtensions::PlayEnter(this);
    OnEnterEnded.Raise();

    co_yield TouchStones();
    OnHoverOnAllStones.Raise();
    co_yield ChangePhase();
    {
        const BackGuard back(Services().backButton, [this] { Skip(); });
        _skipping = false;
        Executor heroes;
        heroes.Add(ShowHeroes());
        co_yield heroes.JoinWhile([this, &heroes] { return !_skipping && !heroes.Empty(); });
    }
    _animator->StopPlayback();
    OnLeaveStarted.Raise();
    co_yield UIPanelExtensions::PlayLeave(this);
}

// ---- Before it begins ----------------------------------------------------------------------------------------------

void SummonAnimationPagePanel::Prepare(std::vector<SummonElementViewData> elements) {
    _animator->Play("Init");
    elements.resize(std::min({elements.size(), stoneButtons.size(), rolledItemViews.size()}));
    _elements.clear();
    for (SummonElementViewData& data : elements) {
        const Tier& tier = TierOf(data.EffectiveRank);
        _elements.push_back({.data = std::move(data), .tier = &tier});
    }

    // No two stones sound alike.
    std::mt19937 random{std::random_device{}()};
    std::vector<std::string> sounds;
    for (std::size_t i = 1; i <= stoneButtons.size(); ++i) sounds.push_back("summon_stone_" + std::to_string(i));
    std::ranges::shuffle(sounds, random);

    for (const auto& button : stoneButtons) button->Hide();
    for (const auto& item : rolledItemViews) item->Hide();
    for (std::size_t i = 0; i < _elements.size(); ++i) {
        const Tier& tier = *_elements[i].tier;
        const bool isLast = i + 1 == _elements.size();
        const auto& stone = isLast ? _stones.back() : _stones.at(random() % (_stones.size() - 1));
        StoneButton(i).InitView(Services().audio, sounds[i], stone, tier.touched);
        rolledItemViews[i]->InitView(stone, tier.opened);
    }
    rolledItemContainerAnchor->SetAnchoredPosition({});
    _phase1->SetActive(true);
    _phase2->SetActive(false);
}

// In the order in which they are seen. What can't be had is left out.
Routine SummonAnimationPagePanel::Load() {
    const auto load = []<class T>(Engine::AssetRef<T>& place, Dunmore::IAssetSession& session, BrenvaleAssetType type,
                                  std::string key) -> Routine {
        const auto asset = AssetTypeToBundleNameConverter::LoadAsset<T>(session, type, key);
        co_yield asset->Do();
        if (asset->Error()) {
            Engine::Log::Error(asset->Error()->Text());
        } else {
            place = asset->Result();
        }
    };
    for (Element& element : _elements) {
        Executor all;
        all.Add(load(element.totem, *_assetSession, CharacterTotem_MID, element.data.TotemKey));
        all.Add(load(element.head, *_assetSession, CharacterImage_MID, element.data.HeadImageKey));
        all.Add(load(element.figure, *_assetSession, CharacterImage_LARGE, element.data.SplashImageKey));
        all.Add(load(element.offset, *_assetSession, UIOffset_Character, element.data.SplashOffsetKey));
        co_yield all.Join();
        element.isLoaded = true;
    }
}

// ---- Stones over the lake ------------------------------------------------------------------------------------------

Routine SummonAnimationPagePanel::TouchStones() {
    constexpr float kBetweenTwo = 0.07f;
    const std::size_t count = _elements.size();
    std::size_t touched = 0;
    const Tessel::Defer release([this] {
        for (const auto& button : stoneButtons) {
            if (!button) continue;  // the page has gone in the middle of it
            button->DisableClick();
            button->onClick = nullptr;
        }
    });
    const BackGuard back(Services().backButton, [&touched, count] { touched = count; });
    for (std::size_t i = 0; i < count; ++i) {
        StoneButton(i).onClick = [&touched] { ++touched; };
        StoneButton(i).Show();
        co_yield UIPanelExtensions::SleepDeltaTimer(kBetweenTwo);
    }
    while (touched < count) co_yield NextFrame;
}

// All turns white, and is another place.
Routine SummonAnimationPagePanel::ChangePhase() {
    Services().audio.PlayGameAudio("summon_start");
    co_yield Play("WhiteScreenIn");
    _phase1->SetActive(false);
    _phase2->SetActive(true);
    for (std::size_t i = 0; i < _elements.size(); ++i) rolledItemViews[i]->Show();
    SwitchOffEffects();
    co_yield Play("Phase2Init");
    co_yield Play("WhiteScreenOut");
}

Routine SummonAnimationPagePanel::Play(const char* state) {
    _animator->Play(state);
    return Extensions::AnimatorExtensions::WaitForNextState(_animator, 0);
}

// ---- One after the other -------------------------------------------------------------------------------------------

Routine SummonAnimationPagePanel::ShowHeroes() {
    Executor first;
    first.Add(rolledItemViews.at(0)->PlayCurrentSelectInAnimation());
    first.Add(UIPanelExtensions::SleepDeltaTimer(_containerUiMotion->GetDuration()));
    co_yield first.Join();
    for (std::size_t i = 0; i < _elements.size(); ++i) {
        co_yield WaitForTap();
        _animator->Play("Touched");
        co_yield Reveal(i);
        co_yield HeroSplash(_elements[i]);
        if (i + 1 < _elements.size()) co_yield MoveToStone(i + 1);
    }
}

Routine SummonAnimationPagePanel::WaitForTap() {
    _screenClicked = false;
    while (!_screenClicked) co_yield NextFrame;
}

// The stone opens. How it sounds and shines says already how rare somebody is.
Routine SummonAnimationPagePanel::Reveal(std::size_t index) {
    static constexpr const char* kSounds[] = {"summon_piece", "summon_piece5", "summon_piece20", "summon_piece50"};
    const Element& element = _elements[index];
    while (!element.isLoaded) co_yield NextFrame;
    const int rank = element.data.EffectiveRank;
    if (rank >= 2 && rank <= 5) Services().audio.PlayGameAudio(kSounds[rank - 2]);
    co_yield rolledItemViews[index]->PlayClickAnimation(element.totem);
}

Routine SummonAnimationPagePanel::HeroSplash(const Element& element) {
    ShowWho(element);
    PlaceFigure(element);
    if (element.data.IsNewOrUpgradeHero) Services().audio.PlayGameAudio("summon_character");
    co_yield Play("HeroSplashIn");
    co_yield WaitForTap();
    co_yield Play("HeroSplashOut");
    SwitchOffEffects();
}

void SummonAnimationPagePanel::ShowWho(const Element& element) {
    const SummonElementViewData& data = element.data;
    const bool isHero = data.IsNewOrUpgradeHero;
    _heroName->SetTerm(isHero ? data.HeroNameKey : "Item/item_name_" + data.ItemId);
    _itemQuantityText->SetText(std::to_string(data.Quantity));
    _itemQuantityGO->SetActive(!isHero);
    _newHeroHint->SetActive(isHero);
    _shiningFX->SetActive(isHero);
    _stars->Show(isHero ? data.EffectiveRank : 0);
    element.tier->heroIconFX->SetHeroIcon(element.head);
    element.tier->heroIconFX->Object().SetActive(true);
    if (data.EffectiveRank == element.tier->rank) PlayEffect(*element.tier->soulFX);
}

void SummonAnimationPagePanel::PlaceFigure(const Element& element) {
    constexpr float kHeight = 1080;  // of a figure that isn't scaled
    heroBigImage->SetSprite(element.figure);
    heroBigImage->SetEnabled(static_cast<bool>(element.figure));
    if (!element.figure) return;
    const CharacterUIOffset offset = element.offset ? element.offset->Model : CharacterUIOffset();
    const Engine::Vector2 body = element.figure->BodySize();
    const Engine::Vector2 shift = offset.GetOffsetByType(CharacterUIOffset::Type::FigureFull).Shift;
    const float height = kHeight * offset.GetScaleByType(CharacterUIOffset::Type::FigureFull);
    heroBigImage->Rect().SetSizeDelta({height * body.x / body.y, height});
    heroBigImage->Rect().SetAnchoredPosition({shift.x, -shift.y});
}

void SummonAnimationPagePanel::SwitchOffEffects() {
    for (const Tier& tier : _tiers) {
        tier.soulFX->SetActive(false);
        tier.heroIconFX->Object().SetActive(false);
    }
    _shiningFX->SetActive(false);
    _stars->Show(0);
}

Routine SummonAnimationPagePanel::MoveToStone(std::size_t index) {
    RolledItemView &next = *rolledItemViews[index], &last = *rolledItemViews[index - 1];
    Executor stones;
    stones.Add(next.PlayCurrentSelectInAnimation());
    stones.Add(last.PlayCurrentSelectOutAnimation());

    const float from = rolledItemContainerAnchor->AnchoredPosition().x;
    const float to = rolledItemViews[0]->GetAnchoredPosition() - next.GetAnchoredPosition();
    for (float time = 0; time < duration; time += Clock().Delta()) {
        const float x = Engine::LerpUnclamped(from, to, movingCurve.Evaluate(time / duration));
        rolledItemContainerAnchor->SetAnchoredPosition({x, 0});
        stones.Resume(Coroutine::Delta());
        co_yield NextFrame;
    }
    rolledItemContainerAnchor->SetAnchoredPosition({to, 0});
    co_yield stones.Join();
}

}  // namespace Tavrin::Omber::GUI
