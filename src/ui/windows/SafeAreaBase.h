#pragma once

#include "ui/windows/WindowContract.h"

namespace ui {

/// Fits a part of a window into the area that the device leaves free.
class SafeAreaBase : public engine::Component {
public:
    engine::Event<> Applied;
    bool IsApplied() const { return _isApplied; }
    virtual void Apply() = 0;
    /// Asks the device again which area is free, and fits this part of the window into it.
    virtual void ApplyForce() { Apply(); }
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
