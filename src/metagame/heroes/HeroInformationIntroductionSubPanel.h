#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class LocalizedText;
class ScrollView;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A hero's story, what is known of her, and her autograph.
class HeroInformationIntroductionSubPanel final : public Engine::Component, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnEnable() override { Refresh(); }

    void UpdateAssetId(const std::string& assetId);

private:
    void Refresh();

    ImageSlot _autographImage;
    Engine::Ref<Engine::LocalizedText> _storyLocalize, _infoLocalize, _wordsLocalize;  // the last beside the autograph
    Engine::Ref<Engine::ScrollView> _scrollContent;
    std::string _assetId;
};

}  // namespace Tavrin::Omber::GUI
