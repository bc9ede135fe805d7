#pragma once

#include "ui/windows/WindowBase.h"

namespace ui {

/// A window that is its own view and controller: the component on its template's root.
class AbstractWindowViewController : public AbstractWindowView, public WindowBase {
    const engine::Tracked& Self() const final { return *this; }
};

}  // namespace ui
