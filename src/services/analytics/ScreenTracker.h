#pragma once

#include "core/container/VInitializeBase.h"

#include <deque>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace services {

/// Reports the screens that the player sees, and remembers the last few: events tell where the player came
/// from.
class ScreenTracker final : public engine::Tracked {
public:
    ScreenTracker();

    /// For panes that look like a screen without being a window.
    void TrackWindowOpen(std::string_view screenId);
    /// The latest of these screens, if the player saw one lately.
    std::optional<std::string> FindLast(std::initializer_list<std::string_view> screens) const;
    const std::deque<std::string>& Breadcrumbs() const { return _breadcrumbs; }  // the oldest first

private:
    std::deque<std::string> _breadcrumbs;
};

}  // namespace services
