#include "core/localization/Mirroring.h"

#include "engine/layout/Rect.h"

namespace core {

bool IsMirrored(const engine::Node& node) {
    bool isMirrored = false;
    for (const engine::Node* at = &node; at; at = at->Parent()) {
        if (at->Scale.X * at->Scale.Y < 0) isMirrored = !isMirrored;
    }
    return isMirrored;
}

engine::TextAlign SwapSides(engine::TextAlign align) {
    using enum engine::TextAlign;
    if (Has(align, Center | Justified | Flush | Geometry)) return align;
    const auto vertical = static_cast<unsigned>(align) & ~static_cast<unsigned>(Left | Right);
    return static_cast<engine::TextAlign>(vertical) | (Has(align, Right) ? Left : Right);
}

void LocalizedRectTransform::Turn() {
    if (!Enabled() || !IsMirrored(GetNode())) return;
    GetNode().Scale.X = -GetNode().Scale.X;
    if (auto* rect = Get<engine::Rect>()) rect->Pivot.X = 1 - rect->Pivot.X;
}

}  // namespace core
