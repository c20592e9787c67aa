#include "metagame/store/RankLook.h"

#include "ui/common/UIParticleSystemCollection.h"

namespace Tavrin::Omber::GUI {

void PlayEffect(Engine::SceneObject& effect) {
    effect.SetActive(false);
    effect.SetActive(true);
    for (auto* const particles : effect.GetAllInChildren<Common::CanvasUI::UIParticleSystemCollection>()) {
        particles->Play();
    }
}

void EffectPlace::Put(const Engine::AssetRef<Engine::Template>& effect) {
    if (_effect) Engine::Destroy(_effect.Get());
    _effect = Engine::Instantiate(effect, {.parent = anchor.Get(), .inactive = true});
}

}  // namespace Tavrin::Omber::GUI
