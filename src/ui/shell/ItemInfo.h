#pragma once

#include <map>
#include <string>

#include "async/executors/Executor.h"
#include "async/intents/CommandQueue.h"
#include "engine/math/Curve.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
class Label;
class LocalizedParams;
class LocalizedText;
class RectTransform;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A bubble that tells what an item is, for as long as the item is pressed. All items of a page share it.
class ItemInfo final : public Engine::Component {
public:
    using Parameters = std::map<std::string, std::string>;  // of the description

    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;

    void Initialize();
    // Opens beside an item, on the side that the direction names. Ignored until the last one has closed.
    void ShowInfo(const std::string& nameKey, const std::string& descriptionKey, const Engine::RectTransform& item,
                  Engine::Vector2 direction);
    // The same beside a box of the world.
    void ShowInfo(const std::string& nameKey, const std::string& descriptionKey, const Parameters& parameters,
                  const Engine::Box3& bounds, Engine::Vector2 direction, float width);
    void EndShow();

    // While a list is dragged, none opens.
    void Lock();
    void Unlock() { _isLocked = false; }

private:
    struct Motion {
        float duration;
        Engine::Curve scale, alpha;

        void Fields(Engine::FieldVisitor& v);
    };

    void Fit(const Engine::Box3& bounds, Engine::Vector2 direction, float width);
    Tessel::Routine Open();
    Tessel::Routine Close();
    Tessel::Routine Play(const Motion& motion);
    void Pose(float scale, float alpha);

    Engine::Ref<Engine::CanvasGroup> _group;
    Engine::Ref<Engine::LocalizedText> _name, _description;
    Engine::Ref<Engine::LocalizedParams> _parameters;
    Engine::Ref<Engine::Label> _content;  // the description's
    Motion _start{0.15f, {{0, 0.6f, 3, 3}, {1, 1, 0, 0}}, {{0, 0, 1, 1}, {1, 1, 1, 1}}};
    Motion _end{0.1f, {{0, 1, 0, 0}, {1, 0.8f, 0, 0}}, {{0, 1, -1, -1}, {1, 0, -1, -1}}};

    bool _isShown = false, _isFading = false, _isLocked = false;
    Gyre::CommandQueue _queue;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
