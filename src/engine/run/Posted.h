#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace engine {

/// Calls from any thread that must run on the main thread.
class PostedCalls {
public:
    ~PostedCalls();
    void Add(std::function<void()> call);
    /// Runs all posted calls in order, with those that are posted meanwhile. After 10,000 calls, the rest
    /// waits for the next frame.
    void RunAll();
    bool IsEmpty();
    bool IsMainThread() const { return std::this_thread::get_id() == _main; }

private:
    std::thread::id _main = std::this_thread::get_id();  // the main thread makes this object
    std::mutex _lock;
    std::deque<std::function<void()>> _calls;
};

/// Runs the call at the start of the next frame. For any thread.
void Post(std::function<void()> call);
/// Runs the call now if this is the main thread, else at the start of the next frame.
void RunOnMain(std::function<void()> call);

}  // namespace engine
