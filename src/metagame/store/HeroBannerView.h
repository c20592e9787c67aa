#pragma once

#include <vector>

#include "async/executors/Routine.h"
#include "battle/model/core/StoneType.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"

namespace Engine {
class Label;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

struct SummonBannerViewData;

// One of those who came, in the list of all.
class HeroBannerView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // His pictures, ahead of the rest.
    Tessel::Routine Load(Dunmore::IAssetSession& assets, const SummonBannerViewData& data);
    void Display(const SummonBannerViewData& data);
    void Hide();
    void ShowDetailInformation();
    void HideDetailInformation();

private:
    // How heroes of a rank are framed.
    struct Look {
        int rank = 0;
        Engine::AssetRef<Engine::Sprite> frame;
        Engine::Color glow;

        void Fields(Engine::FieldVisitor& v);
    };
    // What heroes of a colour stand before.
    struct Ground {
        BattleModel::StoneType type = BattleModel::StoneType::None;
        Engine::AssetRef<Engine::Sprite> sprite;

        void Fields(Engine::FieldVisitor& v);
    };

    ImageSlot _heroImage, _totemImage;
    std::vector<Look> _looks;
    std::vector<Ground> _grounds;
    Engine::Ref<Engine::Image> _ground, _frame, _glowStoneImage;
    Engine::Ref<Engine::LocalizedText> _heroNameLocalize;
    Engine::Ref<Engine::Label> _quantityText;
    Engine::Ref<Engine::SceneObject> _soulGemsInfoContainer, _newHeroHint;
    bool _isHero = false;
};

}  // namespace Tavrin::Omber::GUI
