#include "metagame/home/FunctionPanel.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/UIParticleSystemCollection.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Engine::SceneObject;
using Engine::TweenProperty;
using Tessel::Routine;

void FunctionPanel::BallPart::Fields(Engine::FieldVisitor& v) {
    v("transform", transform);
    v("duration", duration);
    v("delay", delay);
    v("localOffsetX", localOffsetX);
    v("targetLocalScale", targetLocalScale);
    v("movementCurve", movementCurve);
    v("scaleCurve", scaleCurve);
}

void FunctionPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("ballRotatePeriod", ballRotatePeriod);
    v("upperPeriod", upperPeriod);
    v("lowerPeriod", lowerPeriod);
    v("accelerateTime", accelerateTime);
    v("buttonAnimationOffset", buttonAnimationOffset);
    v("buttonAnimationDuration", buttonAnimationDuration);
    v("buttonAnimationCurve", buttonAnimationCurve);
    v("adventureBallAnimation", adventureBallAnimation);
    v("_adventureBallGameObject", _adventureBallGameObject);
    v("_secondaryButtonGameObjectList", _secondaryButtonGameObjectList);
    v(Engine::Key("_beam").Optional(), _beam);
    v("_resonateStatusTip", _resonateStatusTip);
    v("_guildStatusTip", _guildStatusTip);
    v("_summonStatusTip", _summonStatusTip);
    v("_storeStatusTip", _storeStatusTip);
    v("_isGuildLocked", _isGuildLocked);
    v(Engine::Key("_guildTipRootGameObject").Optional(), _guildTipRootGameObject);
    v("adventureBlueMainBall", adventureBlueMainBall);
    v("adventureBlueFightBall", adventureBlueFightBall);
    v("adventureBallMain", adventureBallMain);
    v("adventureBallFight", adventureBallFight);
    v(Engine::Key("functionButtonFX").Optional(), functionButtonFX);
    v(Engine::Key("adventureBallFX").Optional(), adventureBallFX);
    v("_checkLeaveGameContent", _checkLeaveGameContent);
}

void FunctionPanel::Methods(Engine::MethodList& m) {
    m("OnAdventureButton", &FunctionPanel::OnAdventureButton);
    m("OnHerosButton", &FunctionPanel::OnHerosButton);
    m("OnGuildButton", &FunctionPanel::OnGuildButton);
    m("OnSummonButton", &FunctionPanel::OnSummonButton);
    m("OnStoreButton", &FunctionPanel::OnStoreButton);
}

void FunctionPanel::Initialize(Common::Audio::IAudioManagerPresenter& audioPresenter,
                               Common::IBackButtonRegister& backButtonRegister, CheckPanel& checkPanel,
                               std::function<void()> quit) {
    _audioPresenter = &audioPresenter;
    _backButtonRegister = &backButtonRegister;
    _checkPanel = &checkPanel;
    _quit = std::move(quit);
    buttonInitialPositionX.clear();
    for (const auto& button : _secondaryButtonGameObjectList) {
        buttonInitialPositionX.push_back(button->Transform().LocalPosition().x);
    }
    _ballRest.clear();
    for (const BallPart& part : adventureBallAnimation) {
        _ballRest.push_back({part.transform->LocalPosition().x, part.transform->LocalScale().x});
    }
}

// ---- The ball ------------------------------------------------------------------------------------------------------

void FunctionPanel::OnUpdate() {
    const float delta = Clock().Delta();
    TurnBall(delta);
    _executor.Resume(delta);
}

void FunctionPanel::TurnBall(float delta) {
    const float target = _currentFunction == 0 ? upperPeriod : lowerPeriod;
    const float step = delta * 10 / accelerateTime;
    ballRotatePeriod = ballRotatePeriod > target ? std::max(ballRotatePeriod - step, target)
                                                 : std::min(ballRotatePeriod + step, target);
    const Engine::Vector3 turn(0, 0, delta * 360 / ballRotatePeriod);
    adventureBlueMainBall->Rotate(turn);
    adventureBlueFightBall->Rotate(turn);
}

void FunctionPanel::ShowBall(bool isMain) {
    adventureBallMain->SetActive(isMain);
    adventureBallFight->SetActive(!isMain);
}

void FunctionPanel::SetAdventureBallInteractable(bool isInteractable) {
    if (const SceneObject* button = _adventureBallGameObject->FindChild("AdventureButton")) {
        button->Get<Engine::Button>()->SetInteractable(isInteractable);
    }
}

void FunctionPanel::HighlightBall(bool isSelected) {
    constexpr float kDimmed = 160 / 255.0f;
    for (const char* light : {"BallImage/BlueLight", "BallImage/ShadowLight"}) {
        const SceneObject* const object = _adventureBallGameObject->FindChild(light);
        if (object) object->Get<Engine::Image>()->SetColor({1, 1, 1, isSelected ? 1 : kDimmed});
    }
    if (isSelected) Sparkle(adventureBallFX, *_adventureBallGameObject);

    auto& tweens = Part<Engine::Tweens>();
    for (std::size_t i = 0; i < _ballRest.size(); ++i) {
        const BallPart& part = adventureBallAnimation[i];
        const Rest rest = _ballRest[i];
        tweens.Start(*part.transform, TweenProperty::LocalX, rest.x + (isSelected ? part.localOffsetX : 0),
                     part.duration, Engine::EaseBy(part.movementCurve), part.delay);
        tweens.Start(*part.transform, TweenProperty::UniformScale, isSelected ? part.targetLocalScale : rest.scale,
                     part.duration, Engine::EaseBy(part.scaleCurve), part.delay);
    }
}

// ---- The tabs ------------------------------------------------------------------------------------------------------

void FunctionPanel::OnAdventureButton() {
    if (_mode == Mode::Simple) {
        OnClick.Raise();
    } else {
        Touch(0);
    }
}

void FunctionPanel::OnGuildButton() {
    if (!_isGuildLocked) return Touch(2);
    if (!_guildTipRootGameObject) return;
    _guildTipRootGameObject->SetActive(true);
    _guildTipRootGameObject->SetActive(false);
}

// The page that is open takes its time to leave; the touch is answered before.
void FunctionPanel::Touch(int idx) {
    if (idx != _currentFunction && _audioPresenter) _audioPresenter->PlayGameAudio("index_page");
    _answered = idx;
    OnSelect.Raise(idx);
}

void FunctionPanel::Select(int idx) {
    if (idx == _currentFunction) return;
    if (std::exchange(_answered, -1) != idx && _audioPresenter) _audioPresenter->PlayGameAudio("index_page");
    _currentFunction = idx;
    Highlight(idx);
}

void FunctionPanel::Highlight(int idx) {
    HighlightBall(idx == 0);
    for (std::size_t i = 0; i < buttonInitialPositionX.size(); ++i) {
        SceneObject& button = *_secondaryButtonGameObjectList[i];
        const bool isSelected = static_cast<int>(i) + 1 == idx;
        if (SceneObject* white = button.FindChild("TotemWhiteImage")) white->SetActive(isSelected);
        if (SceneObject* black = button.FindChild("TotemBlackImage")) black->SetActive(!isSelected);
        if (isSelected) Sparkle(functionButtonFX, button);
        Part<Engine::Tweens>().Start(button.Transform(), TweenProperty::LocalX,
                                     buttonInitialPositionX[i] - (isSelected ? buttonAnimationOffset : 0),
                                     buttonAnimationDuration, Engine::EaseBy(buttonAnimationCurve));
    }
}

void FunctionPanel::Sparkle(const Engine::Ref<Common::CanvasUI::UIParticleSystemCollection>& fx,
                            const SceneObject& at) {
    if (!fx) return;
    fx->Transform().SetPosition(at.Transform().Position());
    fx->Play();
}

void FunctionPanel::SetSecondaryButton(bool active) {
    for (const auto& button : _secondaryButtonGameObjectList) button->SetActive(active);
    if (_beam) _beam->SetActive(active);
    _mode = active ? Mode::Tab : Mode::Simple;
}

void FunctionPanel::PlayGoFightAudio() {
    if (_audioPresenter) _audioPresenter->PlayGameAudio("team_start");
}

void FunctionPanel::EnableResonateTip() { _resonateStatusTip->SetEnabled(true); }
void FunctionPanel::DisableResonateTip() { _resonateStatusTip->SetEnabled(false); }
void FunctionPanel::EnableGuildTip() { _guildStatusTip->SetEnabled(true); }
void FunctionPanel::DisableGuildTip() { _guildStatusTip->SetEnabled(false); }
void FunctionPanel::EnableSummonTip() { _summonStatusTip->SetEnabled(true); }
void FunctionPanel::DisableSummonTip() { _summonStatusTip->SetEnabled(false); }
void FunctionPanel::EnableStoreTip() { _storeStatusTip->SetEnabled(true); }
void FunctionPanel::DisableStoreTip() { _storeStatusTip->SetEnabled(false); }

// ---- Coming and going ----------------------------------------------------------------------------------------------

Routine FunctionPanel::Enter() {
    _back = {_backButtonRegister, [bar = Engine::Ref(this)] {
                 if (bar) bar->OnBackButton();
             }};
    co_yield UIPanelExtensions::PlayEnter(this);
}

// It takes as long as the entrance.
Routine FunctionPanel::Leave() {
    if (!IsPresent()) co_return;
    const int transition = BeginTransition();
    PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType::OnUiPanelClose, {});
    co_yield UIPanelExtensions::SleepDeltaTimer(GetTransitionInfo({}).showFromDuration);
    if (!IsPresent() || !IsLatest(transition)) co_return;
    _executor.Clear();  // it would hear an answer only when it is back
    Object().SetActive(false);
    _back.TakeBack();
}

void FunctionPanel::OnBackButton() {
    if (_currentFunction != 0) {
        OnAdventureButton();
    } else if (_checkPanel && !_checkPanel->IsShown()) {
        _executor.Add(AskToLeave());
    }
}

Routine FunctionPanel::AskToLeave() {
    co_yield _checkPanel->Confirm(_checkLeaveGameContent);
    if (_checkPanel && _checkPanel->Yes() && _quit) _quit();
}

// ---- For lessons ---------------------------------------------------------------------------------------------------

Engine::RectTransform& FunctionPanel::ButtonRect(std::size_t index) const {
    return dynamic_cast<Engine::RectTransform&>(_secondaryButtonGameObjectList.at(index)->Transform());
}
Engine::RectTransform& FunctionPanel::GetIdleBallRectTransform() const {
    return dynamic_cast<Engine::RectTransform&>(_adventureBallGameObject->Transform());
}
Engine::RectTransform& FunctionPanel::GetHeroPanelButtonRectTransform() const { return ButtonRect(0); }
Engine::RectTransform& FunctionPanel::GetGashaponButtonRectTransform() const { return ButtonRect(2); }

}  // namespace Tavrin::Omber::GUI
