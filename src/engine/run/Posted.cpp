#include "engine/run/Posted.h"

#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/run/Frame.h"

#include <utility>

namespace engine {

void Post(std::function<void()> call) {
    Singleton<PostedCalls>().Add(std::move(call));
}

void RunOnMain(std::function<void()> call) {
    if (Singleton<PostedCalls>().IsMainThread()) return call();
    Post(std::move(call));
}

// Drops all posted calls that haven't run. This takes a loop, because the destructor of a dropped call may
// post another call.
PostedCalls::~PostedCalls() {
    while (!_calls.empty()) std::exchange(_calls, {}).clear();
}

void PostedCalls::Add(std::function<void()> call) {
    {
        const std::lock_guard guard(_lock);
        _calls.push_back(std::move(call));
    }
    if (!IsMainThread()) Frames().Wake();
}

bool PostedCalls::IsEmpty() {
    const std::lock_guard guard(_lock);
    return _calls.empty();
}

void PostedCalls::RunAll() {
    for (int i = 0; i < 10'000; ++i) {
        std::function<void()> call;
        {
            const std::lock_guard guard(_lock);
            if (_calls.empty()) return;
            call = std::move(_calls.front());
            _calls.pop_front();
        }
        Guarded("posted call", call);
    }
    Log().Error("posted calls keep posting more; the rest waits for the next frame");
}

}  // namespace engine
