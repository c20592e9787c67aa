#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Component.h"
#include "engine/text/Format.h"

// Stands on the topmost object of a scene's interface, and finds its panels.
class UISceneView : public Engine::Component {
public:
    // Also one that is switched off. None, and a warning, when there is no such panel.
    template <class T>
    T* GetUIPanel() const {
        T* const panel = GetInChildren<T>(true);
        if (!panel) {
            Engine::Log::Warning(Engine::Format("UIPanel [{0}] not found in children of currnet UISceneView",
                                                Engine::ShortTypeName<T>()));
        }
        return panel;
    }
};
