#include "core/storage/ProcessingFiles.h"

#include "engine/run/Tasks.h"

#include <utility>
#include <vector>

namespace core {

ProcessingFiles::Queue& ProcessingFiles::QueueOf(const std::string& file) {
    const std::lock_guard lock(_lock);
    return _queues[file];
}

void ProcessingFiles::RunWaiting(Queue& queue) {
    while (true) {
        std::function<void()> work;
        {
            const std::lock_guard lock(_lock);
            if (queue.Waiting.empty()) return;
            work = std::move(queue.Waiting.front());
            queue.Waiting.pop_front();
        }
        work();
    }
}

void ProcessingFiles::Run(const std::string& file, const std::function<void()>& work) {
    Queue& queue = QueueOf(file);
    const std::lock_guard busy(queue.Busy);
    RunWaiting(queue);
    work();
}

void ProcessingFiles::RunLater(const std::string& file, std::function<void()> work) {
    Queue& queue = QueueOf(file);
    {
        const std::lock_guard lock(_lock);
        queue.Waiting.push_back(std::move(work));
    }
    engine::Tasks().Run([files = shared_from_this(), &queue] {
        const std::lock_guard busy(queue.Busy);
        files->RunWaiting(queue);
    });
}

void ProcessingFiles::Finish() {
    std::vector<std::string> files;
    {
        const std::lock_guard lock(_lock);
        for (const auto& [file, queue] : _queues) files.push_back(file);
    }
    for (const std::string& file : files) Run(file, [] {});
}

}  // namespace core
