#pragma once

#include <functional>

#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
class Image;
class Template;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// What a pack's banner consists of: it looks otherwise while it is chosen.
class GashaponBanner final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    // 1 in the middle, 0 beside it.
    void SetNearness(float nearness);

private:
    Engine::Ref<Engine::CanvasGroup> _chosen, _others;
};

// A place of the carousel, with the banner of a pack or, at either end, without.
class GashaponPackView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    std::function<void()> onSelect;  // none at the ends

    void SetBannerImage(const Engine::AssetRef<Engine::Template>& source);
    void Select() const {
        if (onSelect) onSelect();
    }
    // From 0, beside the middle, to 1.
    void ScaleByRatio(float ratio);
    // Empties the place.
    void OnReturn();

private:
    Engine::Ref<Engine::Image> banner;  // while there is no other
    Engine::Ref<Engine::SceneObject> _bannerAnchor;
    float _smallScale = 0.8f;

    Engine::Ref<Engine::SceneObject> _currentImage;
    float _ratio = 0;
};

}  // namespace Tavrin::Omber::GUI
