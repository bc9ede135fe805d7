#pragma once

#include "engine/layout/Rect.h"

#include <vector>

namespace dailychallenge {

/// Divides a screen's height between the cup above and the days below. On low screens, the days get their
/// least height first. The month pages and the window around them have one each, with the same settings, so
/// that their parts fit together.
class CupAndDays final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnResized() override;

private:
    float _cupShare = 0.34f;
    float _leastDays = 412;  // the least height of the days, in units
    std::vector<engine::Ref<engine::Rect>> _above, _below;
};

/// Scales the content of its rectangle so that it fits on any screen.
class ScaledContent final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnResized() override;

private:
    engine::Ref<engine::Rect> _content;
    float _share = 1;  // share of the space that the content may fill
    float _most = 1.6f;
};

/// The days of a month. They are larger if there is enough space, as on an upright tablet.
class DayGrid final : public engine::Component {
public:
    static constexpr int Columns = 7, Rows = 6;
    void Fields(engine::Visitor&) {}

    void ScaleDays();  // call this also after days were added
    void OnResized() override { ScaleDays(); }
};

}  // namespace dailychallenge
