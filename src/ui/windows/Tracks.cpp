#include "ui/windows/Tracks.h"

#include "engine/layout/Rect.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <limits>

namespace ui {

namespace {

float Bottom(const engine::Node& node) {
    return engine::RectOf(node).WorldCorners()[0].Y;
}
float Top(const engine::Node& node) {
    return engine::RectOf(node).WorldCorners()[1].Y;
}

}  // namespace

void Tracks::ShowBelow(float height) {
    for (const auto& track : _tracks) {
        if (track) track->SetEnabled(Top(track->GetNode()) <= height);
    }
}

void TracksBelow::Show() {
    auto* tracks = GetNode().InParents<Tracks>();
    if (!tracks) return;
    float lowest = Top(GetNode());
    for (const auto& card : GetNode().Children()) {
        if (card->Active()) lowest = std::min(lowest, Bottom(*card));
    }
    // Units between a card and the next pale line. A closer line would seem to belong to the card.
    constexpr float distance = 24;
    const engine::Node& node = GetNode();
    tracks->ShowBelow(lowest - (node.ToWorld({0, distance}).Y - node.ToWorld({}).Y));
}

void TracksBelow::OnDisable() {
    if (auto* tracks = GetNode().InParents<Tracks>())
        tracks->ShowBelow(-std::numeric_limits<float>::infinity());
}

}  // namespace ui
