#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class RectTransform;
class ScrollView;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A list of any length, for which only as many rows exist as can be seen at once; one that leaves the view comes back
// at the other end as another. It stands on the scroll view. The sample row, and the content around it, are held to
// their top edge ("FillTop", with a pivot at 1).
class LongList final : public Engine::Component {
public:
    using Bind = std::function<void(Engine::SceneObject& row, std::size_t index)>;
    using Click = std::function<void(std::size_t index)>;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnRectChanged() override { Fit(); }

    // `bind` fills a row whenever it comes into view, and `click` hears of presses on it, for as long as the list shows
    // this. It stays where it is, unless there is nothing any more.
    void Show(std::size_t count, Bind bind, Click click = {});
    void JumpToTop();

private:
    float Step() const;
    void Fit();
    Engine::SceneObject* MakeRow(std::size_t place);

    Engine::Ref<Engine::ScrollView> _scroll;
    Engine::Ref<Engine::RectTransform> _row;  // the sample
    float _spacing = 0, _paddingTop = 0, _paddingBottom = 0;

    struct Row {
        Engine::Ref<Engine::SceneObject> object;
        std::size_t index = 0;
        bool isBound = false;
    };
    std::vector<Row> _rows;
    std::size_t _count = 0;
    Bind _bind;
    Click _click;
};

}  // namespace Tavrin::Omber::GUI
