#pragma once

#include <memory>
#include <vector>

#include "engine/ui/ScrollView.h"
#include "guild/common/ObjectPooler.h"

namespace Tavrin::Omber::GUI::Guild {

// What is only shown while it can be seen.
class IVisualizeObject {
public:
    virtual ~IVisualizeObject() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

// A list whose rows come from a pool. Whoever owns it calls OptimizeEntriesLayout() when it has moved.
class ScrollListView : public Engine::ScrollView {
public:
    static constexpr int POOL_INITIAL_AMOUNT = 20;

    // Copies of the row stand below the view's content; so many of them from the beginning.
    void Initialize(const Engine::SceneObject& prefab, int amount = POOL_INITIAL_AMOUNT);
    // Ends all rows.
    void DeInitialize();
    bool IsInitialized() const { return _pooler != nullptr; }

    Engine::SceneObject& Add();
    void Remove(Engine::SceneObject& row);
    void Remove(std::size_t index);
    void Clear();
    std::size_t Count() const { return _userObjectList.size(); }
    const std::vector<Engine::Ref<Engine::SceneObject>>& Rows() const { return _userObjectList; }

    // Shows the rows that lie in the viewport, and hides the others.
    void OptimizeEntriesLayout();
    // False: the list can't be moved.
    void SetInteractable(bool enabled);

private:
    std::unique_ptr<ObjectPooler> _pooler;
    std::vector<Engine::Ref<Engine::SceneObject>> _userObjectList;
    Engine::Ref<Engine::EventTrigger> _eventTrigger;  // takes the drags of a list that can't be moved
};

}  // namespace Tavrin::Omber::GUI::Guild
