#include "quest/summary/HeroSummaryPanel.h"

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "assets/records/UIOffsets.h"
#include "async/monads/ConcurrentMonad.h"
#include "engine/render/Texture.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/shell/LevelProgress.h"

namespace Tavrin::Omber::QuestSummary {

using AssetTypeToBundleNameConverter::LoadAsset;
using Tessel::Routine;

void HeroSummaryPanel::Fields(Engine::FieldVisitor& v) {
    v("_figure", _figure);
    v("_levelAndExp", _levelAndExp);
    v("_level", _level);
    v("_expBar", _expBar);
    v("_expCount", _expCount);
    v("_emptySprite", _emptySprite);
    v("_xShift", _xShift);
    v("_levelUpEffect", _levelUpEffect);
    v("_levelUpLights", _levelUpLights);
}

void HeroSummaryPanel::DisplayHero(Dunmore::IAssetSession& session, HeroSummaryViewData data) {
    _heroViewData = std::move(data);
    _isInstillingExp = _heroViewData->IsMyHero;
    _levelAndExp->SetActive(_heroViewData->IsMyHero);
    if (_heroViewData->IsMyHero) {
        const double progress = _heroViewData->OldLevelProgress;
        const int level = static_cast<int>(progress);
        _expCount->SetText("+" + std::to_string(_heroViewData->ExpChange));
        GUI::ShowPart(*_expBar, level, static_cast<float>(progress - level));
        ShowLevel(level);
    }
    _loadExecutor.Clear();
    if (_heroViewData->SpriteKey.empty()) return DisplayNone();
    _figure->SetEnabled(false);
    _loadExecutor.Add(ShowFigure(Tessel::Monad::WhenAll(
        LoadAsset<Engine::Sprite>(session, BrenvaleAssetType::CharacterImage_LARGE, _heroViewData->SpriteKey),
        LoadAsset<CharacterUIOffsetAsset>(session, BrenvaleAssetType::UIOffset_Character, _heroViewData->OffsetKey))));
}

Routine HeroSummaryPanel::ShowFigure(Tessel::MonadPtr<Figure> load) {
    co_yield load->Do();
    if (load->Error()) {
        Engine::Log::Error(load->Error()->Text());
        DisplayNone();
        co_return;
    }
    const auto& [sprite, offset] = load->Result();
    const Engine::Vector2 size = _figure->Rect().Size();
    _figure->SetSprite(
        offset->Model.GetCropSpriteByType(CharacterUIOffset::Type::Summary, size.x, size.y, {_xShift, 0}, sprite));
    _figure->SetColor({1, 1, 1, 1});
    _figure->SetEnabled(true);
}

void HeroSummaryPanel::DisplayNone() {
    constexpr float kWidth = 703, kHeight = 709;  // of the empty place's picture
    const Engine::Vector2 size = _figure->Rect().Size();
    _levelAndExp->SetActive(false);
    _figure->SetSprite(CharacterUIOffset::GetCropSprite({_xShift, 0}, size.x / kWidth, size.y / kHeight, _emptySprite));
    _figure->SetEnabled(true);
}

Routine HeroSummaryPanel::Run() {
    if (_heroViewData) {
        co_yield GUI::RunLevels(
            _heroViewData->OldLevelProgress, _heroViewData->NewLevelProgress,
            [this](int level, float part) { GUI::ShowPart(*_expBar, level, part); },
            [this](int level) { OnLevelUp(level); });
    }
    _isInstillingExp = false;
}

void HeroSummaryPanel::ShowLevel(int level) { _level->Set("level", std::to_string(level)); }

void HeroSummaryPanel::OnLevelUp(int level) {
    ShowLevel(level);
    _levelUpEffect->Play();
    for (const auto& light : _levelUpLights) light->SetActive(true);
    if (_levelUpSignal) _levelUpSignal();
}

}  // namespace Tavrin::Omber::QuestSummary
