#pragma once

#include "engine/core/App.h"

namespace Engine {

// The device's own sign that it is busy. A desktop has none, so this one only knows whether it would be seen.
class ActivityIndicator : public AppPart {
public:
    enum class Style { Large, Small };

    explicit ActivityIndicator(App&) {}
    virtual void SetStyle(Style) {}
    virtual void Start() { _isRunning = true; }
    virtual void Stop() { _isRunning = false; }

    bool IsRunning() const { return _isRunning; }

private:
    bool _isRunning = false;
};

}  // namespace Engine
