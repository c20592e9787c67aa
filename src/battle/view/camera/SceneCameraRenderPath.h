#pragma once

#include <functional>
#include <vector>

#include "async/executors/Routine.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "sequencer/stage/ILevelStage.h"

// A colour mixed from what several users ask for, each by an id of his own.
class MultipleColorControlManager : public IColorControls {
public:
    int RequestControl() override;
    void SetControl(int id, const Engine::Color& color) override;
    void ReleaseControl(int id) override;
    void Reset();
    // Colours by their alphas; as opaque as the most opaque one.
    Engine::Color Evaluate() const;

private:
    bool IsValid(int id) const;

    std::vector<Engine::Color> _commands;
    std::vector<int> _availableControl;  // released ids, oldest first
};

// On the scene's camera: how it draws, and the colour that lies between the scene and those who are lifted out of it.
class SceneCameraRenderPath : public Engine::Component {
public:
    // Layers of those who are lifted above the mask, and of all others.
    static int HL_LAYER();
    static int GP_LAYER();

    std::function<void()> OnPreRenderTask;

    const Engine::Color& MaskColor() const { return _maskColor; }
    void SetMaskColor(const Engine::Color& color) { _maskColor = color; }
    // To black at a level's end, to white for a flash. In game time; steps once a frame.
    Tavrin::Tessel::Routine FadeMaskColor(Engine::Color target, float duration);
    MultipleColorControlManager& SkillMask() { return _skillMask; }
    // Both together.
    Engine::Color FinalMaskColor() const;

    void OnEnable() override;
    void OnPreRender() override;

private:
    Engine::Color _maskColor{0, 0, 0, 0};
    MultipleColorControlManager _skillMask;
};
