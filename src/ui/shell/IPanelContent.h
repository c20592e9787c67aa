#pragma once

namespace Engine {
class SceneObject;
}

// What a dialog shows inside itself. It belongs to a page, which lends it for as long as the dialog is open.
class IPanelContent {
public:
    virtual ~IPanelContent() = default;

    virtual void Show() = 0;
    virtual void EndShow() = 0;
    virtual Engine::SceneObject* Parent() const = 0;
    // It keeps its place against the parent.
    virtual void SetParent(Engine::SceneObject* parent) = 0;
};
