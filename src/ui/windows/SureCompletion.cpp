#include "engine/base/Services.h"
#include "engine/run/Posted.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <utility>

namespace ui {

namespace {

struct Pending {
    Callback OnComplete;
    explicit Pending(Callback onComplete) : OnComplete(std::move(onComplete)) {}
    ~Pending() {
        // Not at once: whoever dropped it may be in the middle of destroying the window.
        if (OnComplete && engine::Services::Exist()) engine::Post(std::move(OnComplete));
    }
    Pending(const Pending&) = delete;
    Pending& operator=(const Pending&) = delete;
};

}  // namespace

Callback SureCompletion(Callback onComplete) {
    return [pending = std::make_shared<Pending>(std::move(onComplete))] {
        if (const Callback run = std::exchange(pending->OnComplete, {})) run();
    };
}

}  // namespace ui
