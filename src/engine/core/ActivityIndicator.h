#pragma once

#include "engine/core/App.h"

namespace Engine {

// The device's own sign that it is busy. A desktop has none, so this one only knows whether it would be seen.
class ActivityIndicator : public AppPart {
public:
    enum class Style { Large, Small };

    explicit ActivityIndicator(App&) {}
    virtual void SetStyle(Style style) { _style = style; }
    virtual void Start() { _isRunning = true; }
    virtual void Stop() { _isRunning = false; }

    Style CurrentStyle() const { return _style; }
    bool IsRunning() const { return _isRunning; }

private:
    Style _style = Style::Large;
    bool _isRunning = false;
};

}  // namespace Engine
