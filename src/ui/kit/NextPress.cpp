#include "ui/kit/NextPress.h"

#include "engine/input/Input.h"

#include <utility>

namespace ui {

engine::RoutineHandle OnNextPress(engine::Tracked& owner, std::function<void()> action) {
    return engine::Run(owner, [action = std::move(action)]() -> engine::Routine {
        co_await engine::Until([] { return engine::Input().AnyPressed(); });
        action();
    });
}

}  // namespace ui
