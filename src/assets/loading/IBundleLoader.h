#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace AssetBundles {

// The urgent first. Those of Seq never run side by side.
enum class TaskPriority : std::int32_t { High = 0, Mid = 1, Low = 2, Seq = 3 };

// A load that advances by steps.
class IAsyncOperation {
public:
    virtual ~IAsyncOperation() = default;
    // One step; false once there is nothing more to do.
    virtual bool Update() = 0;
    virtual bool IsDone() const = 0;
};

// The queue in which the game's loads wait for their turn.
class IBundleLoader {
public:
    virtual ~IBundleLoader() = default;
    // The function is called once the task is done, however it went; it may be none.
    virtual void AddTask(std::shared_ptr<IAsyncOperation> task, std::function<void()> onTaskFinished,
                         TaskPriority priority) = 0;
    // Neither steps nor tells them again.
    virtual void ClearAllTask() = 0;
    // Once a frame.
    virtual void Update() = 0;
};

}  // namespace AssetBundles
