#include "ui/common/Widgets.h"

#include "engine/scene/ClassInfo.h"
#include "ui/common/AudioSourceManager.h"
#include "ui/common/SimpleUIMotion.h"
#include "ui/common/SimpleUIPlayers.h"

void RegisterWidgets(Engine::Registry& registry) {
    registry.Add<Tavrin::Omber::Common::Audio::AudioSourceManager>();
    registry.Add<SimpleAnimatorManager>();
    registry.Add<SimpleUIMotion>();
    registry.Add<SimpleUIAnimationPlayer>();
    registry.Add<SimpleUIAudioPlayer>();
    registry.Add<SimpleUIParticlePlayer>();
    registry.Add<SimpleUIPin>();
}
