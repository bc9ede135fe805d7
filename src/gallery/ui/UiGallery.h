#pragma once

#include "ui/kit/Countdown.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/kit/QuellToggleButton.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/kit/TabBarController.h"

#include <vector>

namespace gallery {

/// Shows all controls, on several pages, and lets them do what they do in the game.
class UiGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnCreate() override;

private:
    std::vector<engine::Ref<engine::Node>> _pages;  // one for each tab
    engine::Ref<ui::TabBarController> _tabBar;
    engine::Ref<ui::QuellBoosterButton> _hint;
    engine::Ref<ui::QuellToggleButton> _guides;
    engine::Ref<ui::SegmentedControls> _segments;
    engine::Ref<engine::Node> _countdowns;
    core::Deadline _inDays, _inHours, _inMinutes;
};

}  // namespace gallery
