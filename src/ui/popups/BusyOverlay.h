#pragma once

#include "engine/run/Routine.h"
#include "ui/windows/AbstractWindowViewController.h"

namespace ui {

/// Covers the screen while something must not be disturbed. Whoever opens it closes it, or it goes after half
/// a minute:
///   windows.Open<BusyOverlayWindowController>({.IsPopup = true});
///   windows.Close<BusyOverlayWindowController>();
class BusyOverlayWindowController final : public AbstractWindowViewController {
public:
    std::string ScreenId() const override { return "busy_screen"; }

protected:
    void OnSubscribe() override {
        Manager().SetOnEscape([] {});
        engine::Run(*this, [this]() -> engine::Routine {
            constexpr engine::AtMost longest{30, "the end of what keeps the screen covered"};
            co_await engine::Until([] { return false; }, longest);
            Manager().Close<BusyOverlayWindowController>();
        });
    }
};

}  // namespace ui
