/*
 * Steps queued loads from four lists, one per priority, and calls back when a load ends. Steps
 * that the urgent lists don't use pass on to the less urgent ones, while the sequential list has a
 * budget of its own. Exceptions from loads and callbacks are logged, and the other tasks go on.
 */
#include "assets/loading/BundleLoaderModel.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace AssetBundles {
namespace {

// One that throws has ended, and hurts no other.
bool Step(IAsyncOperation& operation) {
    try {
        return operation.Update();
    } catch (...) {
        Engine::Log::CurrentException("a load has failed");
        return false;
    }
}

void Tell(const std::function<void()>& onFinished) {
    try {
        if (onFinished) onFinished();
    } catch (...) {
        Engine::Log::CurrentException("whoever waited for a load has failed");
    }
}

}  // namespace

BundleLoaderModel::Tasks& BundleLoaderModel::TasksOf(TaskPriority priority) {
    switch (priority) {
        case TaskPriority::High: return _high;
        case TaskPriority::Mid: return _mid;
        case TaskPriority::Seq: return _seq;
        default: return _low;
    }
}

void BundleLoaderModel::AddTask(std::shared_ptr<IAsyncOperation> task, std::function<void()> onTaskFinished,
                                TaskPriority priority) {
    if (!task) throw Engine::Exception("You cannot add a null task to loader");
    TasksOf(priority).push_back(std::make_shared<BundleTask>(std::move(task), std::move(onTaskFinished)));
}

void BundleLoaderModel::ClearAllTask() {
    for (Tasks* const tasks : {&_high, &_mid, &_low, &_seq}) tasks->clear();
}

int BundleLoaderModel::TaskCount() const {
    return static_cast<int>(_high.size() + _mid.size() + _low.size() + _seq.size());
}

void BundleLoaderModel::Update() {
    int left = UpdateTasks(_high, HIGH_SYNC_TASK_LIMIT);
    left = UpdateTasks(_mid, left + MID_SYNC_TASK_LIMIT);
    UpdateTasks(_low, left + LOW_SYNC_TASK_LIMIT);
    // With one step, only the front task advances, and the next has to wait until it is gone.
    UpdateTasks(_seq, 1);
}

int BundleLoaderModel::UpdateTasks(Tasks& tasks, int budget) {
    int stepped = 0;
    for (std::size_t i = 0; stepped < budget && i < tasks.size(); ++stepped) {
        // This copy keeps the task alive if its callback clears the list. The loop uses an index
        // because a callback may also add tasks, which invalidates a deque's iterators.
        const std::shared_ptr<BundleTask> task = tasks[i];
        const bool running = Step(*task->operation);
        if (!running) Tell(task->onFinished);
        // Either call may have emptied the list.
        if (i >= tasks.size() || tasks[i] != task) continue;
        if (running) {
            ++i;
        } else {
            // The next task moves up to this index, so it isn't advanced.
            tasks.erase(tasks.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
    // After 5 steps of 20 this gives 16, so the middle list may take 26. If both lists use up
    // their budgets, 1 is passed on each time, and the low list gets 2.
    return budget + 1 - stepped;
}

}  // namespace AssetBundles
