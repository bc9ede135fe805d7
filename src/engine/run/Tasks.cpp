#include "engine/run/Tasks.h"

#include "engine/base/Guarded.h"
#include "engine/base/Singletons.h"
#include "engine/run/Posted.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>

namespace engine {

struct TaskState {
    std::string Key;
    std::function<void()> Work;
    std::mutex Lock;
    std::condition_variable Ended;
    bool IsDone = false;
    bool HasFailed = false;
    std::vector<std::function<void()>> Following;  // calls to post when the task is done
};

TaskPool& Tasks() {
    return Singleton<TaskPool>();
}

void Task::Wait() const {
    if (!_state) return;
    std::unique_lock lock(_state->Lock);
    _state->Ended.wait(lock, [this] { return _state->IsDone; });
}

void detail::After(const std::shared_ptr<TaskState>& task, const Tracked& owner, std::function<void()> next) {
    auto answer = [task, next = Guard(owner, std::move(next))]() mutable {
        if (!task->HasFailed) next();
    };
    {
        const std::lock_guard lock(task->Lock);
        if (!task->IsDone) {
            task->Following.push_back(std::move(answer));
            return;
        }
    }
    Post(std::move(answer));
}

TaskPool::~TaskPool() {
    Wait();
    {
        const std::lock_guard lock(_lock);
        _isEnding = true;
    }
    _changed.notify_all();
    for (std::thread& thread : _threads) thread.join();
}

std::shared_ptr<TaskState> TaskPool::Add(std::string key, std::function<void()> work) {
    auto task = std::make_shared<TaskState>();
    task->Key = std::move(key);
    task->Work = std::move(work);
    {
        const std::lock_guard lock(_lock);
        if (task->Key.empty()) {
            _waiting.push_back(task);
        } else {
            auto& queue = _queues[task->Key];
            queue.push_back(task);
            if (queue.size() == 1) _waiting.push_back(task);
        }
        // Few threads, since each costs memory and time at the start.
        static const std::size_t most = std::clamp(std::thread::hardware_concurrency(), 2u, 4u);
        const std::size_t busy = _waiting.size() + static_cast<std::size_t>(_running);
        if (busy > _threads.size() && _threads.size() < most) _threads.emplace_back([this] { Work(); });
    }
    _changed.notify_all();
    return task;
}

void TaskPool::Work() {
    while (true) {
        std::shared_ptr<TaskState> task;
        {
            std::unique_lock lock(_lock);
            _changed.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
            if (_waiting.empty()) return;
            task = std::move(_waiting.front());
            _waiting.pop_front();
            ++_running;
        }
        try {
            task->Work();
        } catch (...) {
            task->HasFailed = true;
            const std::exception_ptr thrown = std::current_exception();
            Post([thrown] { std::rethrow_exception(thrown); });
        }
        task->Work = nullptr;
        std::vector<std::function<void()>> following;
        {
            const std::lock_guard lock(task->Lock);
            task->IsDone = true;
            following = std::move(task->Following);
        }
        task->Ended.notify_all();
        for (auto& next : following) Post(std::move(next));
        {
            const std::lock_guard lock(_lock);
            --_running;
            if (!task->Key.empty()) {
                auto& queue = _queues[task->Key];
                queue.pop_front();
                if (queue.empty()) {
                    _queues.erase(task->Key);
                } else {
                    _waiting.push_back(queue.front());
                }
            }
        }
        _changed.notify_all();
    }
}

void TaskPool::Wait() {
    std::unique_lock lock(_lock);
    _changed.wait(lock, [this] { return _waiting.empty() && _running == 0; });
}

namespace {
/// Repeats a system call that a signal has interrupted.
template <class F>
auto Uninterrupted(F call) {
    auto answer = call();
    while (answer < 0 && errno == EINTR) answer = call();
    return answer;
}
}  // namespace

ProcessResult RunProcess(const std::vector<std::string>& arguments) {
    ProcessResult result;
    std::array<int, 2> pipes;
    if (arguments.empty() || ::pipe2(pipes.data(), O_CLOEXEC) != 0) return result;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, pipes[1], STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&actions, pipes[1], STDERR_FILENO);
    std::vector<char*> values;
    for (const std::string& argument : arguments) values.push_back(const_cast<char*>(argument.c_str()));
    values.push_back(nullptr);
    pid_t process = 0;
    const int failed = posix_spawnp(&process, values[0], &actions, nullptr, values.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    ::close(pipes[1]);
    if (!failed) {
        std::array<char, 4096> part;
        const auto read = [&] { return ::read(pipes[0], part.data(), part.size()); };
        for (ssize_t count = 0; (count = Uninterrupted(read)) > 0;) {
            result.Output.append(part.data(), static_cast<std::size_t>(count));
        }
        int state = 0;
        const pid_t ended = Uninterrupted([&] { return ::waitpid(process, &state, 0); });
        if (ended == process && WIFEXITED(state)) result.ExitCode = WEXITSTATUS(state);
    }
    ::close(pipes[0]);
    return result;
}

}  // namespace engine
