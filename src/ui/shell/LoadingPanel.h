#pragma once

#include "ui/shell/ILoadingView.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class Graphic;
class LocalizedText;
class ParticleSystem;
class RigImage;
}  // namespace Engine
namespace Tavrin::Omber::GUI {
class BaseProgressBar;
}

// Covers the screen between two scenes, with a bar and something to read.
class LoadingPanel : public UIPanel, public Tavrin::Omber::GUI::ILoadingView {
public:
    void Fields(Engine::FieldVisitor& v) override;

    Tavrin::Tessel::Routine Enter() override;
    Tavrin::Tessel::Routine Leave() override;
    void ShowProgress(float progress) override;

private:
    Engine::Ref<Engine::Graphic> _background;
    Engine::Ref<Engine::SceneObject> _baseProgressBarGO;
    Engine::Ref<Tavrin::Omber::GUI::BaseProgressBar> _baseProgressBar;
    Engine::Ref<Engine::LocalizedText> _tip;
};

// The same with a mascot that likes to be touched.
class LoadingPanelMottle : public UIPanel, public Tavrin::Omber::GUI::ILoadingView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("PressSkeleton", &LoadingPanelMottle::PressSkeleton); }
    void OnStart() override;

    Tavrin::Tessel::Routine Enter() override;
    Tavrin::Tessel::Routine Leave() override;
    void ShowProgress(float progress) override;

    void PressSkeleton();

private:
    static Tavrin::Tessel::Routine PlayPress(Engine::Ref<LoadingPanelMottle> self);

    Engine::Ref<Engine::SceneObject> loadingText, _baseProgressBarGO;
    Engine::Ref<Tavrin::Omber::GUI::BaseProgressBar> _baseProgressBar;
    Engine::Ref<Engine::RigImage> animatedSkeleton;
    std::string idleAnimation, pressedAnimation;
    float animationDuration = 0.5f;
    std::vector<Engine::Ref<SimpleUIBase>> actionToMoveWhenClick;
    Engine::Ref<Engine::ParticleSystem> runningParticle;
    Engine::Ref<Engine::LocalizedText> _tip;
    bool _isPlayingPressAnimation = false;
};
