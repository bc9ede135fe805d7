#include "gameplay/board/Aim.h"

#include <algorithm>

namespace gameplay {

namespace {

// How tolerant a tap is, in units on the screen.
constexpr float Reach = 22;  // the largest distance from a tap to the arrow that it means
constexpr float Mercy = 12;  // a blocked arrow counts as if it were this much farther away

// The limits of `Reach` and `Mercy`, in dots. A tap right on a blocked arrow always means that arrow.
constexpr float LeastReach = 1;
constexpr float LeastMercy = 0.35f, MostMercy = 0.7f;

}  // namespace

int FindMeantArrow(const ReleaseRules& rules, const Aim& aim) {
    const float reach = std::max(LeastReach, Reach / aim.Distance);
    const float mercy = std::clamp(Mercy / aim.Distance, LeastMercy, MostMercy);
    int meant = -1;
    float least = reach + mercy, nearest = reach;
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        const bool hasJustLeft = i == aim.HasJustLeft;
        if (!rules.IsOnField(i) && !hasJustLeft) continue;
        const float behind = hasJustLeft || rules.CanLeave(i) ? 0 : mercy;
        for (const GridIndex dot : rules.Dots(i)) {
            const engine::Vec2 way{
                static_cast<float>(dot.X) - aim.Point.X, static_cast<float>(dot.Y) - aim.Point.Y};
            if (std::abs(way.Y) >= reach) continue;
            const float length = way.Length();
            nearest = std::min(nearest, length);
            if (length >= reach || length + behind >= least) continue;
            least = length + behind;
            meant = i;
        }
    }
    return nearest < 1 ? meant : -1;  // a tap a whole dot away from every arrow means none
}

}  // namespace gameplay
