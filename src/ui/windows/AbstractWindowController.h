#pragma once

#include "ui/windows/WindowBase.h"

namespace ui {

/// A window whose controller is a plain object and whose view comes from a template, perhaps one for each
/// orientation.
template <class ViewType>
class AbstractWindowController : public WindowBase, public engine::Tracked {
public:
    using View = ViewType;

protected:
    /// Throws once the view is destroyed; ask `HasView` where that may be.
    ViewType& GetWindowView() const { return static_cast<ViewType&>(AnyView()); }
    bool HasView() const { return GetView() != nullptr; }

private:
    const engine::Tracked& Self() const final { return *this; }
};

/// The same, with panes in its template: each an AbstractWindowContentController.
template <class ViewType>
using AbstractWindowControllerWithContent = AbstractWindowController<ViewType>;

}  // namespace ui
