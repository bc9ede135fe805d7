#pragma once

#include "engine/base/Ref.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <type_traits>
#include <vector>

namespace engine {

/// Work that another thread does. It goes on even if nobody keeps this object.
class Task {
public:
    Task() = default;
    /// Blocks until the task is done. Calls given to `Then` may still be waiting.
    void Wait() const;

protected:
    friend class TaskPool;
    std::shared_ptr<struct TaskState> _state;
};

template <class T>
class TaskOf : public Task {
public:
    /// Calls `next` with the result on the main thread, if the owner still lives. If the work throws, that is
    /// reported and `next` isn't called.
    void Then(const Tracked& owner, std::function<void(T)> next);

private:
    friend class TaskPool;
    std::shared_ptr<std::optional<T>> _result;
};

template <>
class TaskOf<void> : public Task {
public:
    void Then(const Tracked& owner, std::function<void()> next);
};

/// A few threads for files, pictures and packages. They must never touch scene objects.
class TaskPool {
public:
    ~TaskPool();  // waits for all work, so that nothing is lost that was to be saved

    template <class F, class T = std::invoke_result_t<F>>
    TaskOf<T> Run(F work) {
        return Make<F, T>({}, std::move(work));
    }

    /// A queue whose jobs run one after another, in the order in which they came.
    class KeyQueue {
    public:
        template <class F, class T = std::invoke_result_t<F>>
        TaskOf<T> Run(F work) const {
            return _pool.Make<F, T>(_key, std::move(work));
        }

    private:
        friend class TaskPool;
        KeyQueue(TaskPool& pool, std::string key) : _pool(pool), _key(std::move(key)) {}
        TaskPool& _pool;
        std::string _key;
    };
    KeyQueue Queue(std::string key) { return {*this, std::move(key)}; }

    /// Blocks until all work is done.
    void Wait();

private:
    template <class F, class T>
    TaskOf<T> Make(std::string key, F work) {
        TaskOf<T> task;
        if constexpr (std::is_void_v<T>) {
            task._state = Add(std::move(key), std::move(work));
        } else {
            task._result = std::make_shared<std::optional<T>>();
            task._state = Add(std::move(key),
                [result = task._result, work = std::move(work)]() mutable { *result = work(); });
        }
        return task;
    }
    std::shared_ptr<TaskState> Add(std::string key, std::function<void()> work);
    void Work();

    std::mutex _lock;
    std::condition_variable _changed;
    std::deque<std::shared_ptr<TaskState>> _waiting;
    // The tasks of each queue. The first one is running.
    std::map<std::string, std::deque<std::shared_ptr<TaskState>>> _queues;
    std::vector<std::thread> _threads;
    int _running = 0;
    bool _isEnding = false;
};

TaskPool& Tasks();

struct ProcessResult {
    int ExitCode = -1;  // stays -1 if the program didn't start or a signal ended it
    std::string Output;
};
/// Runs a program without a shell, with exactly these arguments, and waits until it ends.
ProcessResult RunProcess(const std::vector<std::string>& arguments);

namespace detail {
void After(const std::shared_ptr<TaskState>& task, const Tracked& owner, std::function<void()> next);
}

template <class T>
void TaskOf<T>::Then(const Tracked& owner, std::function<void(T)> next) {
    detail::After(_state, owner, [result = _result, next = std::move(next)] { next(std::move(**result)); });
}
inline void TaskOf<void>::Then(const Tracked& owner, std::function<void()> next) {
    detail::After(_state, owner, std::move(next));
}

}  // namespace engine
