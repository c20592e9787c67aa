#pragma once

#include "engine/core/ActivityIndicator.h"
#include "engine/scene/Component.h"

// Shows that the game is busy by the device's own sign.
class LoadingIndicatorPopup : public Engine::Component {
public:
    void Show() {
        auto& indicator = Part<Engine::ActivityIndicator>();
        indicator.SetStyle(Engine::ActivityIndicator::Style::Small);
        Object().SetActive(true);
        indicator.Start();
    }
    void EndShow() {
        Part<Engine::ActivityIndicator>().Stop();
        Object().SetActive(false);
    }
};
