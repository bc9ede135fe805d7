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

/// Work handed to a thread. It runs whether or not anybody keeps this.
class Task {
public:
    Task() = default;
    /// Blocks until the work is over, not for what follows it on the main thread.
    void Wait() const;
    bool Done() const;
    /// Work that hasn't begun never runs. What should follow doesn't come.
    void Cancel();

protected:
    friend class TaskPool;
    std::shared_ptr<struct TaskState> _state;
};

template <class T>
class TaskOf : public Task {
public:
    /// The result, on the main thread, while the owner lives. An exception in the work is reported, and
    /// nothing follows.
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

/// A few threads for files, pictures and packages. Scene objects are never touched there.
class TaskPool {
public:
    ~TaskPool();  // waits for what has begun; queued work of a key still runs, so that nothing saved is lost

    template <class F, class T = std::invoke_result_t<F>>
    TaskOf<T> Run(F work) {
        return Make<F, T>({}, std::move(work));
    }

    /// Jobs of one key run one after another, in the order in which they came.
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

    /// Blocks until no work is left.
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
    std::map<std::string, std::deque<std::shared_ptr<TaskState>>> _queues;  // first = running
    std::vector<std::thread> _threads;
    int _running = 0;
    bool _isEnding = false;
};

TaskPool& Tasks();

struct ProcessResult {
    int ExitCode = -1;  // -1: it could not be started, or a signal ended it
    std::string Output;
};
/// Runs a program with exactly these arguments, no shell between, and waits for it.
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
