#pragma once

#include <string>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Image;
}

namespace Tavrin::Omber::GUI::Guild {

// Whom somebody lends to his guild: small, with his whole body.
class GuildAssistantUiView final : public Engine::Component, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }
    void OnDisable() override { _executor.Clear(); }

    // By the names of his picture and of where it stands, as in HeroViewData. The last one that is asked for comes as
    // soon as he can; the one before stays until then.
    void SetHero(std::string imageKey, std::string offsetKey);
    // Nobody.
    void ClearHeroSprite();

private:
    Tessel::Routine Load(std::string imageKey, std::string offsetKey);

    Engine::Ref<Engine::Image> _heroImage;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI::Guild
