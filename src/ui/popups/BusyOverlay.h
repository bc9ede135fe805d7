#pragma once

#include "ui/windows/AbstractWindowViewController.h"

namespace ui {

/// Covers the screen while something must not be disturbed. Whoever opens it closes it:
///   windows.Open<BusyOverlayWindowController>({.IsPopup = true});
///   windows.Close<BusyOverlayWindowController>();
class BusyOverlayWindowController final : public AbstractWindowViewController {
public:
    std::string ScreenId() const override { return "busy_screen"; }

protected:
    void OnSubscribe() override {
        Manager().SetOnEscape([] {});
    }
};

}  // namespace ui
