#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/run/App.h"
#include "engine/run/Posted.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <utility>

namespace ui {

namespace {

struct Pending {
    Callback OnComplete;
    engine::Tween Patience;
    explicit Pending(Callback onComplete) : OnComplete(std::move(onComplete)) {}
    ~Pending() {
        engine::Kill(Patience);
        // The callback of a dropped animation is called a little later, because the code that dropped it may
        // be destroying the window right now.
        if (OnComplete && engine::Singletons::Exist()) engine::Post(std::move(OnComplete));
    }
    Pending(const Pending&) = delete;
    Pending& operator=(const Pending&) = delete;

    void Run() {
        engine::Kill(Patience);
        if (const Callback run = std::exchange(OnComplete, {})) run();
    }
};

}  // namespace

Callback SureCompletion(Callback onComplete, std::optional<float> longest) {
    const auto pending = std::make_shared<Pending>(std::move(onComplete));
    if (longest) {
        pending->Patience = engine::After(engine::App::Current(), *longest, [late = std::weak_ptr(pending)] {
            const auto still = late.lock();
            if (!still) return;
            engine::Log().Error("an animation of a window has no end: it goes on without");
            still->Run();
        }).Unscaled();
    }
    return [pending] { pending->Run(); };
}

}  // namespace ui
