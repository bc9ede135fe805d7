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

/// For cards that may be above the pale lines of Tracks. This component is a part of kit/entries.
class TracksBelow final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}

    void OnEnable() override { Show(); }
    void OnResized() override { Show(); }
    void OnDisable() override;  // shows all lines again, because the next content may have no cards

private:
    void Show();
};

}  // namespace ui
