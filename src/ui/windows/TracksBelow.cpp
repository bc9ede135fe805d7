#include "ui/windows/TracksBelow.h"

#include "engine/layout/Rect.h"
#include "engine/scene/Node.h"

#include <algorithm>

namespace ui {

void TracksBelow::Fields(TracksBelow& self, engine::Visitor& visit) {
    visit("tracks", self._tracks);
}

void TracksBelow::OnResized() {
    const auto bottom = [](const engine::Node& node) { return engine::RectOf(node).WorldCorners()[0].Y; };
    const auto top = [](const engine::Node& node) { return engine::RectOf(node).WorldCorners()[1].Y; };
    float lowest = top(GetNode());
    for (const auto& card : GetNode().Children()) {
        if (card->Active()) lowest = std::min(lowest, bottom(*card));
    }
    for (const auto& track : _tracks) track->SetEnabled(top(track->GetNode()) <= lowest);
}

}  // namespace ui
