#pragma once

#include "engine/scene/Component.h"

// The sky of a level: so far away that it neither comes nearer nor passes by. It covers the view of the camera that
// shows the scene, whatever the screen's shape.
class SceneSky : public Engine::Component {
public:
    void OnLateUpdate() override;
};
