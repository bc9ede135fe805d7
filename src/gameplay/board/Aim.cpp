#include "gameplay/board/Aim.h"

#include <algorithm>

namespace gameplay {

namespace {

constexpr float Reach = 1;  // dots; a tap this far from every arrow means none

// A blocked arrow counts as if it were this much farther away, in units on the screen. The limits are in
// dots: a tap right on a dot of a blocked arrow always means that arrow.
constexpr float Mercy = 12;
constexpr float LeastMercy = 0.35f, MostMercy = 0.7f;

}  // namespace

int FindMeantArrow(const ReleaseRules& rules, const Aim& aim) {
    const float mercy = std::clamp(Mercy / aim.Distance, LeastMercy, MostMercy);
    int meant = -1;
    float nearest = Reach, least = Reach + mercy;
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        const bool hasJustLeft = i == aim.HasJustLeft;
        if (!rules.IsOnField(i) && !hasJustLeft) continue;
        const float behind = hasJustLeft || rules.CanLeave(i) ? 0 : mercy;
        for (const GridIndex dot : rules.Dots(i)) {
            const float way =
                (engine::Vec2{static_cast<float>(dot.X), static_cast<float>(dot.Y)} - aim.Point).Length();
            nearest = std::min(nearest, way);
            if (way + behind >= least) continue;
            least = way + behind;
            meant = i;
        }
    }
    return nearest < Reach ? meant : -1;
}

}  // namespace gameplay
