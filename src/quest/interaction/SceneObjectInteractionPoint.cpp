#include "quest/interaction/SceneObjectInteractionPoint.h"

#include "ui/shell/GeneralButton.h"

namespace Tavrin::Omber::QuestSceneView {

void SceneObjectInteractionPoint::Fields(Engine::FieldVisitor& v) {
    v("_button", _button);
    v("_descriptionKey", _descriptionKey);
}

void SceneObjectInteractionPoint::Initialize(std::function<void(const std::string&)> onClick) {
    _button->OnClick.Connect(Owned(), [this, onClick = std::move(onClick)] { onClick(_descriptionKey); });
}

void SceneObjectInteractionPoint::SetClickable(bool clickable) {
    _button->SetClickable(clickable);
    _button->SetEnabled(clickable);  // else it would keep touches from what is behind it
}

}  // namespace Tavrin::Omber::QuestSceneView
