/*
 * Adds the component classes of the interface to the registry it is handed, one call for each
 * class, in one function that the program has to call. The list is kept by hand, so a new
 * component class needs its own line here.
 */
#include "engine/ui/Interface.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/RigImage.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

void RegisterInterface(Registry& registry) {
    registry.Add<Canvas>();
    registry.Add<CanvasScaler>();
    registry.Add<CanvasGroup>();
    registry.Add<CanvasRenderer>();
    registry.Add<RectMask>();
    registry.Add<Graphic>();
    registry.Add<EmptyGraphic>();
    registry.Add<Image>();
    registry.Add<RawImage>();
    registry.Add<RigImage>();
    registry.Add<Label>();
    registry.Add<LayoutElement>();
    // The bases LayoutGroup and ListLayout can't stand here: the first is abstract, and the second
    // has a protected constructor.
    registry.Add<HorizontalLayout>();
    registry.Add<VerticalLayout>();
    registry.Add<GridLayout>();
    registry.Add<SizeFitter>();
    registry.Add<RatioFitter>();
    registry.Add<EventTrigger>();
    registry.Add<Button>();
    registry.Add<Toggle>();
    registry.Add<Dropdown>();
    registry.Add<Slider>();
    registry.Add<ScrollBar>();
    registry.Add<InputField>();
    registry.Add<ScrollView>();
}

}  // namespace Engine
