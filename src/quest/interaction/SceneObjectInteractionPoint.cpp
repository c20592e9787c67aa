#include "quest/interaction/SceneObjectInteractionPoint.h"

#include "async/composable/CoroutineExecuter.h"
#include "engine/text/Localization.h"
#include "quest/hud/BottomTextPopupView.h"
#include "ui/shell/GeneralButton.h"

namespace Tavrin::Omber::QuestSceneView {

void SceneObjectInteractionPoint::Fields(Engine::FieldVisitor& v) {
    v("_button", _button);
    v("_descriptionKey", _descriptionKey);
}

void SceneObjectInteractionPoint::Initialize(Surroundings& level) {
    _button->OnClick.Connect(Owned(), [this, &level] {
        if (const std::string term = DescriptionTerm(); level.PopupView && !term.empty()) {
            level.Executer.Run(level.PopupView->Show(Engine::Localization::Current().TranslateOrTerm(term)));
        }
        Touch(level);
        if (IsSpent()) SetClickable(false);
    });
}

void SceneObjectInteractionPoint::SetClickable(bool clickable) {
    _button->SetClickable(clickable && !IsSpent());
    _button->SetEnabled(_button->isClickable);  // else it would keep touches from what is behind it
}

}  // namespace Tavrin::Omber::QuestSceneView
