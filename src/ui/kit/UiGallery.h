#pragma once

#include "core/container/ProjectContext.h"
#include "engine/input/Button.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/kit/QuellToggleButton.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/kit/TabBarController.h"

#include <vector>

namespace ui {

/// The services without which no control can speak. Gallery pages start with them instead of the whole game.
class GalleryServices final : public core::ProjectContext {
private:
    void InitContainer(core::ContextBase& services) override;
};

/// Shows the button beside it as if a finger held it.
class GalleryFinger final : public engine::Component {
public:
    void OnStart() override;
};

/// Leafs through pages that show all controls, and lets them do what the game would.
class UiGallery final : public engine::Component {
public:
    static void Fields(UiGallery& self, engine::Visitor& visit);

    void OnCreate() override;

private:
    engine::Ref<engine::Node> _window;              // mirrored for languages that run from right to left
    std::vector<engine::Ref<engine::Node>> _pages;  // one for each tab
    engine::Ref<TabBarController> _tabBar;
    engine::Ref<engine::Button> _theme;
    engine::Ref<QuellBoosterButton> _hint;
    engine::Ref<QuellToggleButton> _guides;
    engine::Ref<SegmentedControls> _segments;
};

}  // namespace ui
