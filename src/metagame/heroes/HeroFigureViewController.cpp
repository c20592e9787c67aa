#include "metagame/heroes/HeroFigureViewController.h"

#include <cmath>
#include <numbers>

#include "assets/naming/AssetTypeToBundleNameConverter.h"
#include "async/executors/Coroutine.h"
#include "async/monads/ConcurrentMonad.h"
#include "async/util/CommonUtility.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI {

using AssetTypeToBundleNameConverter::LoadAsset;
using Engine::Vector2;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

constexpr float kHeight = 1080;  // of a figure that isn't scaled
constexpr Engine::Color kClear(1, 1, 1, 0), kWhite(1, 1, 1, 1), kGone(0, 0, 0, 0);

}  // namespace

HeroFigureViewController::FigureData::FigureData(Dunmore::IAssetSession& parent) : Assets(parent.CreateChild()) {}
HeroFigureViewController::FigureData::~FigureData() { Assets->Release(); }

void HeroFigureViewController::Fields(Engine::FieldVisitor& v) {
    v(Engine::Key("_oldImageController").Optional(), _oldImageController);
    v("_image", _image);
    v(Engine::Key("_lockImage").Optional(), _lockImage);
    v("_greyScaleMaterial", _greyScaleMaterial);
    v("_normalMaterial", _normalMaterial);
    v("_animationCurve", _animationCurve);
    v("_shakeCurve", _shakeCurve);
    v("_fadingCurve", _fadingCurve);
    v("_maxCachedSize", _maxCachedSize);
    v("_minCachedSize", _minCachedSize);
    v("_maxShake", _maxShake);
    v("_shakeAnimationTime", _shakeAnimationTime);
    v("_fadingTime", _fadingTime);
    v("_fadingDistance", _fadingDistance);
}

void HeroFigureViewController::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _cache = std::make_unique<LruCache<std::string, Figure>>(_maxCachedSize);
    _image->SetColor(kClear);
    if (_lockImage) _lockImage->SetColor(kClear);
    if (_oldImageController) _oldImageController->Object().SetActive(false);
}

// ---- Whom it shows -------------------------------------------------------------------------------------------------

void HeroFigureViewController::ChangeFigure(const std::string& uiOffsetKey, const std::string& figureKey,
                                            int xDirection, bool greyScale) {
    if (!_figure) {
        xDirection = 0;
    } else {
        const Figure last = _figure;
        ReleaseCurrentFigure();
        if (_oldImageController) _oldImageController->SlideOut(last, *this, -xDirection);
    }
    _loadExecutor.Clear();
    if (const Figure* const known = _cache->TryGetValue(figureKey)) return FadeIn(*known, xDirection, greyScale);
    _loadExecutor.Add(Load(uiOffsetKey, figureKey, xDirection, greyScale));
}

Routine HeroFigureViewController::Load(std::string uiOffsetKey, std::string figureKey, int xDirection, bool greyScale) {
    const auto figure = std::make_shared<FigureData>(Services().assets);
    const auto load = Tessel::Monad::WhenAll(
        LoadAsset<CharacterUIOffsetAsset>(*figure->Assets, BrenvaleAssetType::UIOffset_Character, uiOffsetKey),
        LoadAsset<Engine::Sprite>(*figure->Assets, BrenvaleAssetType::CharacterImage_LARGE, figureKey));
    co_yield load->Do();
    if (load->Error()) {
        Engine::Log::Error(load->Error()->Text());
        ReleaseOldFigure();
        co_return;
    }
    figure->UiOffset = std::get<0>(load->Result())->Model;
    figure->Sprite = std::get<1>(load->Result());
    if (_cache->IsFull()) _cache->ClearOutdatedData(_minCachedSize);
    _cache->Add(figureKey, figure);
    FadeIn(figure, xDirection, greyScale);
}

void HeroFigureViewController::ReleaseCurrentFigure() {
    _figure.reset();
    _image->SetSprite(nullptr);
    _image->SetColor(kClear);
    ReleaseOldFigure();
}

void HeroFigureViewController::ReleaseOldFigure() {
    if (!_oldImageController) return;
    if (_oldImageController->_figure) _oldImageController->ReleaseCurrentFigure();
    _oldImageController->Object().SetActive(false);
}

void HeroFigureViewController::FadeIn(Figure figure, int xDirection, bool greyScale) {
    constexpr float kFirstFadeTime = 0.05f;
    _figure = std::move(figure);
    _image->SetSprite(_figure->Sprite);
    Place(CharacterUIOffset::Type::FigureUI);
    Apply({_target.size, _anchor + Vector2{_fadingDistance * static_cast<float>(xDirection), 0}, _image->Color()});
    _start = Present();
    _duration = xDirection == 0 ? kFirstFadeTime : _fadingTime;
    _elapsed = 0;
    SetGreyScale(greyScale);
}

void HeroFigureViewController::SlideOut(Figure figure, const HeroFigureViewController& shown, int xDirection) {
    _figure = std::move(figure);
    _image->SetSprite(_figure->Sprite);
    Apply({shown.Present().size, shown.Present().position, kWhite});
    SetGreyScale(shown._greyScale);
    Object().SetActive(true);
    FadeOut(xDirection);
}

void HeroFigureViewController::FadeOut(int xDirection) {
    _start = Present();
    _target = {_start.size, _start.position + Vector2{_fadingDistance * static_cast<float>(xDirection), 0}, kGone};
    _duration = _fadingTime;
    _elapsed = 0;
}

void HeroFigureViewController::SetBigFigureMode(bool bigFigureMode, float animationDuration) {
    if (!_figure) return;
    Place(bigFigureMode ? CharacterUIOffset::Type::FigureFull : CharacterUIOffset::Type::FigureUI);
    if (animationDuration <= 0) {
        Apply({_target.size, _target.position, _image->Color()});
    } else {
        _curve = &_animationCurve;
    }
    _start = Present();
    _duration = animationDuration;
    _elapsed = 0;
}

void HeroFigureViewController::SetGreyScale(bool greyScale) {
    _greyScale = greyScale;
    _image->SetMaterial(greyScale ? _greyScaleMaterial : _normalMaterial);
    if (!_lockImage) return;
    _lockExecutor.Clear();
    _lockExecutor.Add(FadeLock(greyScale ? 1.0f : 0.0f));
}

Routine HeroFigureViewController::FadeLock(float alpha) {
    const float before = _lockImage->Color().a;
    _lockImage->SetEnabled(true);
    for (float time = 0; time < _fadingTime; time += Tessel::Coroutine::Delta()) {
        _lockImage->SetColor({1, 1, 1, Engine::Lerp(before, alpha, time / _fadingTime)});
        co_yield NextFrame;
    }
    _lockImage->SetColor({1, 1, 1, alpha});
    _lockImage->SetEnabled(alpha > 0.01f);
}

// ---- How it moves --------------------------------------------------------------------------------------------------

void HeroFigureViewController::OnLateUpdate() {
    constexpr float kLongestFrame = 0.1f;
    const float delta = Clock().Delta();
    _loadExecutor.Resume(delta);
    _lockExecutor.Resume(delta);
    if (!_figure) return;
    if (_elapsed < _duration) {
        Animate(std::min(delta, kLongestFrame));
    } else if (_oldImageController) {
        ReleaseOldFigure();
        Drift();
    }
}

void HeroFigureViewController::Animate(float seconds) {
    _elapsed = std::min(_elapsed + seconds, _duration);
    const float part = _elapsed / _duration, progress = _curve->Evaluate(part);
    Apply({Engine::LerpUnclamped(_start.size, _target.size, progress),
           Engine::LerpUnclamped(_start.position, _target.position, progress),
           Engine::Lerp(_start.colour, _target.colour, _fadingCurve.Evaluate(part))});
}

// To roughly the other side of its place.
void HeroFigureViewController::Drift() {
    using CommonUtility::SystemRandomRange;
    constexpr float kTurn = std::numbers::pi_v<float>, kSpread = 0.4f;
    _start = Present();
    _angle = std::fmod(_angle + kTurn + SystemRandomRange(-kSpread, kSpread), 2 * kTurn);
    _target.position = _anchor + Vector2{std::cos(_angle), std::sin(_angle)} * _maxShake;
    _duration = SystemRandomRange(_shakeAnimationTime.x, _shakeAnimationTime.y);
    _elapsed = 0;
    _curve = &_shakeCurve;
}

void HeroFigureViewController::Place(CharacterUIOffset::Type place) {
    const Vector2 body = _figure->Sprite->BodySize(), shift = _figure->UiOffset.GetOffsetByType(place).Shift;
    const float height = kHeight * _figure->UiOffset.GetScaleByType(place);
    _anchor = {shift.x, -shift.y};
    _target = {{height * body.x / body.y, height}, _anchor, kWhite};
}

HeroFigureViewController::Look HeroFigureViewController::Present() const {
    return {_image->Rect().Size(), _image->Transform().LocalPosition().XY(), _image->Color()};
}

void HeroFigureViewController::Apply(const Look& look) {
    Engine::RectTransform& rect = _image->Rect();
    rect.SetSize(0, look.size.x);
    rect.SetSize(1, look.size.y);
    rect.SetLocalPosition({look.position.x, look.position.y, 0});
    _image->SetColor(look.colour);
}

}  // namespace Tavrin::Omber::GUI
