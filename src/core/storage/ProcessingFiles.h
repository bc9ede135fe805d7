#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

namespace core {

/// Lets one piece of work at a time touch a file, in the order in which the work was asked for.
/// A thread that needs a file now does the waiting work itself instead of waiting for a free worker.
class ProcessingFiles : public std::enable_shared_from_this<ProcessingFiles> {
public:
    /// Runs the work before it returns, after all earlier work on that file.
    void Run(const std::string& file, const std::function<void()>& work);
    /// A worker does it, or whoever needs the file sooner. The work must not throw.
    void RunLater(const std::string& file, std::function<void()> work);
    /// Ends all work that waits.
    void Finish();

private:
    struct Queue {
        std::mutex Busy;  // held by whoever works on the file
        std::deque<std::function<void()>> Waiting;
    };
    Queue& QueueOf(const std::string& file);
    void RunWaiting(Queue& queue);

    std::mutex _lock;                      // of the map and the lists in it, never held while work runs
    std::map<std::string, Queue> _queues;  // kept for the whole run: there are few files
};

}  // namespace core
