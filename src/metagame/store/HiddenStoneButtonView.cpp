#include "metagame/store/HiddenStoneButtonView.h"

#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::GUI {

void HiddenStoneButtonView::Fields(Engine::FieldVisitor& v) {
    v("_animator", _animator);
    v("_stone", _stone);
    v("_crack", _crack);
    v("_glow", _glow);
    v("_particleAnchor", _particle.anchor);
}

void HiddenStoneButtonView::InitView(Common::Audio::IAudioManagerPresenter& audioPresenter, std::string SFXKey,
                                     const Engine::AssetRef<Engine::Sprite>& stone, const RankLook& rank) {
    _audioPresenter = &audioPresenter;
    _SFXKey = std::move(SFXKey);
    _stone->SetSprite(stone);
    _crack->SetColor(rank.crack);
    _glow->SetColor(rank.glow);
    _particle.Put(rank.effect);
    EnableClick();
}

void HiddenStoneButtonView::Show() {
    _isClicked = false;
    Object().SetActive(true);
    _animator->Play("Init");
}

void HiddenStoneButtonView::Hide() {
    _isClicked = true;
    Object().SetActive(false);
}

void HiddenStoneButtonView::Click() {
    if (!_clickEnabled) return;
    _audioPresenter->PlayGameAudio(_SFXKey);
    _particle.Play();
    _animator->Play(_isClicked ? "StoneDragIn" : "LightUp");
    if (std::exchange(_isClicked, true)) return;
    if (onClick) onClick();
}

}  // namespace Tavrin::Omber::GUI
