#include "metagame/store/RolledItemView.h"

#include "async/util/AnimatorExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void RolledItemView::Fields(Engine::FieldVisitor& v) {
    v("_animator", _animator);
    v("stoneImage", stoneImage);
    v("crackImage", crackImage);
    v("glowImage", glowImage);
    v("_totems", _totems);
    v("_particleAnchor", _particle.anchor);
}

void RolledItemView::InitView(const Engine::AssetRef<Engine::Sprite>& stone, const RankLook& rank) {
    for (const auto& totem : _totems) totem->SetSprite(nullptr);
    stoneImage->SetSprite(stone);
    crackImage->SetColor(rank.crack);
    glowImage->SetColor(rank.glow);
    _particle.Put(rank.effect);
}

void RolledItemView::Show() {
    Object().SetActive(true);
    _animator->Play("Hidden", Scale);
    _animator->Play("Hidden", Symbol);
    _animator->Update(0);
}

float RolledItemView::GetAnchoredPosition() const { return Object().Rect()->AnchoredPosition().x; }

Routine RolledItemView::PlayClickAnimation(Engine::AssetRef<Engine::Sprite> totem) {
    for (const auto& image : _totems) image->SetSprite(totem);
    _particle.Play();
    return Play("Reveal", Symbol);
}

Routine RolledItemView::PlayCurrentSelectInAnimation() {
    Object().SetAsLastSibling();
    return Play("CurrentlySelectIn", Scale);
}
Routine RolledItemView::PlayCurrentSelectOutAnimation() { return Play("CurrentlySelectOut", Scale); }

Routine RolledItemView::Play(const char* state, Layer layer) {
    _animator->Play(state, layer);
    return Extensions::AnimatorExtensions::WaitForNextState(_animator, layer);
}

}  // namespace Tavrin::Omber::GUI
