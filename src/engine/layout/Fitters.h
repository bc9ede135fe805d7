#pragma once

#include "engine/layout/LayoutGroup.h"

namespace engine {

enum class Fit { Free, Minimum, Preferred };
InCamelCase Names(Fit);

/// Makes a rectangle as large as the contents of its node need: a text, a group. If a group around it sets
/// the sizes of its children, the group decides.
class SizeFitter final : public LayoutFitter {
public:
    void Fields(Visitor& visit);

    engine::Fit Width = engine::Fit::Free;
    engine::Fit Height = engine::Fit::Free;

    void Fit(Axis axis, const LayoutWishes& own) override;
};

enum class AspectRule { WidthRules, HeightRules, FitInside, Cover };
InCamelCase Names(AspectRule);

/// Keeps the ratio of a rectangle's width to its height. `FitInside` leaves bands free in the parent, `Cover`
/// lets edges stick out.
class AspectFitter final : public LayoutFitter, public LayoutSource {
public:
    void Fields(Visitor& visit);

    AspectRule Rule = AspectRule::WidthRules;
    float Aspect = 1;

    void Fit(Axis axis, const LayoutWishes& own) override;
    bool Holds() const override;
    /// Asks for the length that follows from the ratio, so that a group around the rectangle leaves enough
    /// room.
    LayoutWishes Wishes(Axis axis) override;

private:
    // The height that follows from the width, or the width that follows from the height. Below 0 if `Rule`
    // doesn't set this length.
    float Following(Axis axis) const;
};

}  // namespace engine
