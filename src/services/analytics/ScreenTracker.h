#pragma once

#include "core/container/VInitializeBase.h"

#include <deque>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace services {

/// Reports which screens the player sees, and remembers the last few, because events say from where the
/// player came.
class ScreenTracker final : public engine::Tracked {
public:
    ScreenTracker();

    /// Reports a pane that looks like a screen but isn't a window.
    void TrackWindowOpen(std::string_view screenId);
    /// Which of the given screens the player has seen last. None if none of them is among the last few.
    std::optional<std::string> FindLast(std::initializer_list<std::string_view> screens) const;
    const std::deque<std::string>& Breadcrumbs() const { return _breadcrumbs; }  // the oldest first

private:
    std::deque<std::string> _breadcrumbs;
};

}  // namespace services
