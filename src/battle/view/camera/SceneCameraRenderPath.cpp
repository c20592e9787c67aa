#include "battle/view/camera/SceneCameraRenderPath.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/text/Format.h"

using namespace Engine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr Color kTransparent{0, 0, 0, 0};
// Sprites that stand on the ground sort along the tilt of the camera.
constexpr Vector3 kSortAxis{0, -0.154519f, 0.98799f};

// Colours by their alphas, as opaque as the most opaque one.
class Mix {
public:
    void Add(const Color& color) {
        _sum = _sum + Color{color.r * color.a, color.g * color.a, color.b * color.a, color.a};
        _alpha = std::max(_alpha, color.a);
    }
    Color Result() const {
        return _sum.a != 0 ? Color{_sum.r / _sum.a, _sum.g / _sum.a, _sum.b / _sum.a, _alpha} : kTransparent;
    }

private:
    Color _sum = kTransparent;
    float _alpha = 0;
};

}  // namespace

// ---- MultipleColorControlManager -----------------------------------------------------------------------------------

bool MultipleColorControlManager::IsValid(int id) const {
    if (id >= 0 && id < static_cast<int>(_commands.size())) return true;
    Log::Warning(Format("InValid control id [{0}] for multipleColorControlManager.", id));
    return false;
}

int MultipleColorControlManager::RequestControl() {
    if (_availableControl.empty()) {
        _commands.push_back(kTransparent);
        return static_cast<int>(_commands.size()) - 1;
    }
    const int id = _availableControl.front();
    _availableControl.erase(_availableControl.begin());
    return id;
}

void MultipleColorControlManager::SetControl(int id, const Color& color) {
    if (IsValid(id)) _commands[static_cast<std::size_t>(id)] = color;
}

void MultipleColorControlManager::ReleaseControl(int id) {
    if (!IsValid(id)) return;
    _commands[static_cast<std::size_t>(id)] = kTransparent;
    // Released twice, it is still free only once: else two users would share it.
    if (std::ranges::find(_availableControl, id) == _availableControl.end()) _availableControl.push_back(id);
}

void MultipleColorControlManager::Reset() {
    for (int id = 0; id < static_cast<int>(_commands.size()); ++id) ReleaseControl(id);
}

Color MultipleColorControlManager::Evaluate() const {
    Mix mix;
    for (const Color& color : _commands) mix.Add(color);
    return mix.Result();
}

// ---- SceneCameraRenderPath -----------------------------------------------------------------------------------------

int SceneCameraRenderPath::HL_LAYER() { return Layers::NumberOf("Highlighted"); }
int SceneCameraRenderPath::GP_LAYER() { return Layers::NumberOf("GamePlayCharacter"); }

void SceneCameraRenderPath::OnEnable() {
    auto* camera = Get<Camera>();
    if (!camera) return;
    camera->sortAxis = kSortAxis;
}

void SceneCameraRenderPath::OnPreRender() {
    if (OnPreRenderTask) OnPreRenderTask();
}

Color SceneCameraRenderPath::FinalMaskColor() const {
    Mix mix;
    mix.Add(_skillMask.Evaluate());
    mix.Add(_maskColor);
    return mix.Result();
}

Routine SceneCameraRenderPath::FadeMaskColor(Color target, float duration) {
    const Color from = _maskColor;
    for (float t = 0; t < duration;) {
        co_yield NextFrame;
        t += Clock().Delta();
        _maskColor = Lerp(from, target, t / duration);
    }
    _maskColor = target;
}
