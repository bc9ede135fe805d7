#pragma once

#include "engine/layout/LayoutGroup.h"

namespace engine {

enum class Fit { Free, Minimum, Preferred };
InCamelCase Names(Fit);

/// Makes its rectangle as large as what is on the node asks for: a text, a group.
/// In a group that controls sizes the group has the last word.
class SizeFitter final : public LayoutFitter {
public:
    void Fields(Visitor& visit);

    engine::Fit Width = engine::Fit::Free;
    engine::Fit Height = engine::Fit::Free;

    void Fit(Axis axis, const LayoutWishes& own) override;
};

enum class AspectRule { WidthRules, HeightRules, FitInside, Cover };
InCamelCase Names(AspectRule);

/// Keeps its rectangle's width / height. The last two rules fill the parent, with bands left free or with
/// edges hanging out.
class AspectFitter final : public LayoutFitter, public LayoutSource {
public:
    void Fields(Visitor& visit);

    AspectRule Rule = AspectRule::WidthRules;
    float Aspect = 1;

    void Fit(Axis axis, const LayoutWishes& own) override;
    bool Holds() const override;
    /// So that a group around it leaves the right room.
    LayoutWishes Wishes(Axis axis) override;

private:
    float Following(Axis axis) const;  // the ruled length; below 0 if the rule doesn't set this one
};

}  // namespace engine
