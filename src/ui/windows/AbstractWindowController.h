#pragma once

#include "ui/windows/WindowBase.h"

namespace ui {

/// A window whose controller is a plain object and whose view comes from a template. There may be one
/// template for each orientation.
template <class ViewType>
class AbstractWindowController : public WindowBase, public engine::Tracked {
public:
    using View = ViewType;

protected:
    /// The window's view. Throws if it is destroyed. Ask `HasView` first if that is possible.
    ViewType& GetWindowView() const { return static_cast<ViewType&>(AnyView()); }
    bool HasView() const { return GetView() != nullptr; }

private:
    const engine::Tracked& Self() const final { return *this; }
};

/// A controller of a window with panes in its template. Each pane is an AbstractWindowContentController.
template <class ViewType>
using AbstractWindowControllerWithContent = AbstractWindowController<ViewType>;

}  // namespace ui
