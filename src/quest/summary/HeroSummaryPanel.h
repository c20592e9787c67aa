#pragma once

#include <functional>

#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
#include "engine/core/Clock.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"
#include "quest/summary/SummaryViewData.h"
#include "ui/common/UIParticleSystemCollection.h"

namespace Engine {
class Image;
class LocalizedParams;
class Label;
class RectTransform;
class Sprite;
}  // namespace Engine
namespace Tavrin::Dunmore {
class IAssetSession;
}
namespace Tavrin::Omber {
class CharacterUIOffsetAsset;
}

namespace Tavrin::Omber::QuestSummary {

// One of the team at the table, with what the player's own heroes have learned on the way.
class HeroSummaryPanel final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override { _loadExecutor.Resume(Clock().Delta()); }

    void Initialize(std::function<void()> levelUpSignal) { _levelUpSignal = std::move(levelUpSignal); }
    void DisplayHero(Dunmore::IAssetSession& session, HeroSummaryViewData data);
    void DisplayNone();

    // Fills the bar.
    Tessel::Routine Run();
    // The bar has still some way to go.
    bool IsInstillingExp() const { return _isInstillingExp; }

private:
    using Figure = std::tuple<Engine::AssetRef<Engine::Sprite>, Engine::AssetRef<CharacterUIOffsetAsset>>;

    Tessel::Routine ShowFigure(Tessel::MonadPtr<Figure> load);
    void ShowLevel(int level);
    void OnLevelUp(int level);

    Engine::Ref<Engine::Image> _figure;
    Engine::Ref<Engine::SceneObject> _levelAndExp;
    Engine::Ref<Engine::LocalizedParams> _level;
    Engine::Ref<Engine::RectTransform> _expBar;
    Engine::Ref<Engine::Label> _expCount;
    Engine::AssetRef<Engine::Sprite> _emptySprite;  // the place of somebody who isn't there
    float _xShift = 0;
    Engine::Ref<Common::CanvasUI::UIParticleSystemCollection> _levelUpEffect;
    std::vector<Engine::Ref<Engine::SceneObject>> _levelUpLights;  // stay on whoever has reached a new level

    std::optional<HeroSummaryViewData> _heroViewData;
    bool _isInstillingExp = false;
    std::function<void()> _levelUpSignal;
    Tessel::Executor _loadExecutor{*this};
};

}  // namespace Tavrin::Omber::QuestSummary
