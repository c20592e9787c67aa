#pragma once

#include <memory>
#include <string>

#include "assets/records/UIOffsets.h"
#include "async/executors/Executor.h"
#include "data/player/LruCache.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Image;
class Material;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A hero's large picture, which is never quite still. Another hero slides in and pushes the old one out, who is drawn
// by a second one of these.
class HeroFigureViewController final : public Engine::Component, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnLateUpdate() override;

    void Initialize(const PageServices& services) override;

    // The new figure comes from the right with 1, and from the left with -1. One that can't be had leaves the place
    // empty.
    void ChangeFigure(const std::string& uiOffsetKey, const std::string& figureKey, int xDirection, bool greyScale);
    void ReleaseCurrentFigure();
    void FadeOut(int xDirection);
    // Alone on the screen, or in its place on the page.
    void SetBigFigureMode(bool bigFigureMode, float animationDuration);

private:
    // Keeps what it needs open.
    struct FigureData {
        explicit FigureData(Dunmore::IAssetSession& parent);
        FigureData(const FigureData&) = delete;
        FigureData& operator=(const FigureData&) = delete;
        ~FigureData();

        const std::shared_ptr<Dunmore::IAssetSession> Assets;
        CharacterUIOffset UiOffset;
        Engine::AssetRef<Engine::Sprite> Sprite;
    };
    using Figure = std::shared_ptr<FigureData>;

    struct Look {
        Engine::Vector2 size, position;
        Engine::Color colour;
    };

    Tessel::Routine Load(std::string uiOffsetKey, std::string figureKey, int xDirection, bool greyScale);
    void FadeIn(Figure figure, int xDirection, bool greyScale);
    void SlideOut(Figure figure, const HeroFigureViewController& shown, int xDirection);
    void ReleaseOldFigure();
    void SetGreyScale(bool greyScale);
    Tessel::Routine FadeLock(float alpha);

    Look Present() const;
    void Apply(const Look& look);
    void Place(CharacterUIOffset::Type place);
    void Animate(float seconds);
    void Drift();

    Engine::Ref<HeroFigureViewController> _oldImageController;  // may be absent, as the lock
    Engine::Ref<Engine::Image> _image, _lockImage;
    Engine::AssetRef<Engine::Material> _greyScaleMaterial, _normalMaterial;
    Engine::Curve _animationCurve{{0, 0, 2, 2}, {1, 1, 0, 0}}, _shakeCurve{{0, 0, 0, 0}, {1, 1, 0, 0}};
    Engine::Curve _fadingCurve{{0, 0, 1, 1}, {1, 1, 1, 1}};
    int _maxCachedSize = 10, _minCachedSize = 5;
    float _maxShake = 10;
    Engine::Vector2 _shakeAnimationTime{3, 5};  // the least and the most seconds for a way
    float _fadingTime = 0.5f, _fadingDistance = 20;

    Figure _figure;  // none: nothing is shown
    Look _start, _target;
    float _duration = 0, _elapsed = 0;
    const Engine::Curve* _curve = &_animationCurve;
    Engine::Vector2 _anchor;  // around which it drifts
    float _angle = 0;
    bool _greyScale = false;

    std::unique_ptr<LruCache<std::string, Figure>> _cache;
    Tessel::Executor _loadExecutor{*this}, _lockExecutor{*this};
};

}  // namespace Tavrin::Omber::GUI
