#include "ui/windows/TracksBelow.h"

#include "engine/layout/Rect.h"
#include "engine/scene/Node.h"
#include "ui/windows/PageFrame.h"

#include <algorithm>

namespace ui {

void TracksBelow::OnResized() {
    const auto* page = GetNode().InParents<PageFrame>();
    if (!page) return;
    const auto bottom = [](const engine::Node& node) { return engine::RectOf(node).WorldCorners()[0].Y; };
    const auto top = [](const engine::Node& node) { return engine::RectOf(node).WorldCorners()[1].Y; };
    float lowest = top(GetNode());
    for (const auto& card : GetNode().Children()) {
        if (card->Active()) lowest = std::min(lowest, bottom(*card));
    }
    for (const auto& track : page->Tracks()) track->SetEnabled(top(track->GetNode()) <= lowest);
}

}  // namespace ui
