#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/run/App.h"
#include "engine/run/Posted.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <utility>

namespace ui {

namespace {

constexpr float Longest = 10;  // seconds; no window and no card takes half of that

struct Pending {
    Callback OnComplete;
    engine::Tween Patience;
    explicit Pending(Callback onComplete) : OnComplete(std::move(onComplete)) {}
    ~Pending() {
        engine::Kill(Patience);
        // Not at once: whoever dropped it may be in the middle of destroying the window.
        if (OnComplete && engine::Services::Exist()) engine::Post(std::move(OnComplete));
    }
    Pending(const Pending&) = delete;
    Pending& operator=(const Pending&) = delete;

    void Run() {
        engine::Kill(Patience);
        if (const Callback run = std::exchange(OnComplete, {})) run();
    }
};

}  // namespace

Callback SureCompletion(Callback onComplete) {
    const auto pending = std::make_shared<Pending>(std::move(onComplete));
    pending->Patience = engine::After(engine::App::Current(), Longest, [late = std::weak_ptr(pending)] {
        const auto still = late.lock();
        if (!still) return;
        engine::Log().Error("an animation of a window has no end: it goes on without");
        still->Run();
    }).Unscaled();
    return [pending] { pending->Run(); };
}

}  // namespace ui
