#pragma once

#include <string>

#include "assets/records/UIOffsets.h"
#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class RigImage;
}

namespace Tavrin::Omber::GUI {

// How figures are tinted that can't be changed now, and all others.
inline constexpr Engine::Color kDarkFigure{0.44f, 0.44f, 0.44f, 1}, kLitFigure{1, 1, 1, 1};

// A hero's moving body on a page. It grows when it comes.
class RigDisplayer final : public Engine::Component, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

    void SetDarkFlag(bool isDark);

    // The last one that is asked for is shown.
    void UpdateRig(const std::string& uiOffsetKey, const std::string& heroRigKey, CharacterUIOffset::Type offsetType);
    // Nobody is shown.
    void Reset();

private:
    Tessel::Routine Load(std::string uiOffsetKey, std::string heroRigKey, CharacterUIOffset::Type offsetType);
    Tessel::Routine Grow();
    void Place(const UIOffset& offset);

    Engine::Ref<Engine::RigImage> _body;
    Engine::Ref<Engine::SceneObject> _loading;  // may be none
    Engine::Curve _scaleUpOnShowCurve{{0, 0}, {0.5f, 1}};

    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
