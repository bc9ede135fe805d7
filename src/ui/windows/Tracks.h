#pragma once

#include "engine/draw/Image.h"

#include <vector>

namespace ui {

/// The pale tracks behind cards: on a page, or on the Me hub's pane.
class Tracks final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_tracks); }

    /// Only those that lie whole below that height in the world. Others would look out between cards like
    /// something broken.
    void ShowBelow(float height);

private:
    std::vector<engine::Ref<engine::Image>> _tracks;
};

/// On cards that may lie above tracks: from kit/entries.
class TracksBelow final : public engine::Component {
public:
    void Fields(engine::Visitor&) {}

    void OnEnable() override { Show(); }
    void OnResized() override { Show(); }
    void OnDisable() override;  // what comes in their place may have no cards

private:
    void Show();
};

}  // namespace ui
