#pragma once

#include "engine/run/Routine.h"
#include "ui/windows/AbstractWindowViewController.h"

namespace ui {

/// Covers the screen during work that taps must not interrupt. The code that opens it also closes it; after
/// half a minute it closes by itself:
///   windows.Open<BusyOverlayWindowController>({.IsPopup = true});
///   windows.Close<BusyOverlayWindowController>();
class BusyOverlayWindowController final : public AbstractWindowViewController {
public:
    std::string ScreenId() const override { return "busy_screen"; }

protected:
    void OnSubscribe() override {
        engine::Run(*this, [this]() -> engine::Routine {
            constexpr engine::AtMost longest{30, "the end of what keeps the screen covered"};
            co_await engine::Until([] { return false; }, longest);
            Manager().Close<BusyOverlayWindowController>();
        });
    }
    void OnEscape() override {}
};

}  // namespace ui
