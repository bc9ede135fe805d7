#pragma once

#include "core/runtime/ScreenUtils.h"
#include "ui/windows/WindowContract.h"

namespace ui {

/// Fits a part of a window into the area that the device leaves free.
class SafeAreaBase : public engine::Component {
public:
    engine::Event<> Applied;
    bool IsApplied() const { return _isApplied; }
    virtual void Apply() = 0;
    /// Asks the device again which area is free, also during a pause, and fits this part of the window into
    /// it.
    void ApplyForce() {
        core::ScreenUtils::SafeAreaForce();
        Apply();
    }
    virtual void OnRotate(QuellScreenOrientation orientation) = 0;

protected:
    void SetApplied() {
        _isApplied = true;
        Applied.Raise();
    }

private:
    bool _isApplied = false;
};

}  // namespace ui
