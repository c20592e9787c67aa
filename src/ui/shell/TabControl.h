#pragma once

#include <vector>

#include "engine/scene/Component.h"

// One tab of a page's own strip.
class TabElement : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("Clicked", &TabElement::Clicked); }

    void Select() { Show(true); }
    void Deselect() { Show(false); }
    // For its button.
    void Clicked() { OnClicked.Raise(); }

    Engine::Signal<> OnClicked;

private:
    void Show(bool isSelected);

    Engine::Ref<Engine::SceneObject> _selected, _normal;
};

// Shows which of a page's tabs is open. A click only tells; whoever hears it selects.
class TabControl : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_elements", _elements); }

    void Initialize();
    // None when there is no such tab.
    void Select(int idx);
    void Clear() { Select(-1); }

    Engine::Signal<int> OnSelected;  // the clicked tab

private:
    std::vector<Engine::Ref<TabElement>> _elements;
    Engine::Ref<TabElement> _current;
};
