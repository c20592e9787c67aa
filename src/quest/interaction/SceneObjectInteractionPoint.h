#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

class GeneralButton;

namespace Tavrin::Omber::QuestSceneView {

// A thing beside the road that has a remark to make when it is touched.
class SceneObjectInteractionPoint final : public Engine::Component {
public:
    void Initialize(std::function<void(const std::string& descriptionKey)> onClick);
    void SetClickable(bool clickable);

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Ref<GeneralButton> _button;
    std::string _descriptionKey;
};

}  // namespace Tavrin::Omber::QuestSceneView
