#pragma once

#include "engine/draw/Image.h"

#include <vector>

namespace ui {

/// The pale lines behind cards, on a page or on the Me hub's pane.
class Tracks final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_tracks); }

    /// Shows only lines that are completely below this height in the world. Others would be partly visible
    /// between the cards, like a fault.
    void ShowBelow(float height);

private:
    std::vector<engine::Ref<engine::Image>> _tracks;
};

/// The component on the node that contains a page's cards. It hides the pale lines of Tracks that aren't
/// below the last card.
class TracksBelow final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}

    void OnEnable() override { Show(); }
    void OnResized() override { Show(); }
    void OnDisable() override;  // hides all lines, because the next content may have no cards

private:
    void Show();
};

}  // namespace ui
