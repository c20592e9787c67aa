#pragma once

#include <deque>

#include "assets/loading/IBundleLoader.h"

namespace AssetBundles {

// The queue, with room for so many steps a frame: urgent loads come first, and many of them never stall a frame.
class BundleLoaderModel final : public IBundleLoader {
public:
    void AddTask(std::shared_ptr<IAsyncOperation> task, std::function<void()> onTaskFinished,
                 TaskPriority priority) override;
    void ClearAllTask() override;
    void Update() override;

    int TaskCount() const;

private:
    static constexpr int HIGH_SYNC_TASK_LIMIT = 20, MID_SYNC_TASK_LIMIT = 10, LOW_SYNC_TASK_LIMIT = 1;

    struct BundleTask {
        std::shared_ptr<IAsyncOperation> operation;
        std::function<void()> onFinished;
    };
    using Tasks = std::deque<std::shared_ptr<BundleTask>>;

    // Answers the steps that are left for less urgent ones, and one more.
    static int UpdateTasks(Tasks& tasks, int budget);
    Tasks& TasksOf(TaskPriority priority);

    Tasks _high, _mid, _low, _seq;
};

}  // namespace AssetBundles
