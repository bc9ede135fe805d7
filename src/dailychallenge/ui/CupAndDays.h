#pragma once

#include "engine/layout/Rect.h"

#include <vector>

namespace dailychallenge {

/// Shares a screen's height between the cup above and the days below. On a low screen the days get what they
/// need before the cup gets its share. What turns with a month and what stays have one each, so both agree.
class CupAndDays final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnResized() override;

private:
    float _cupShare = 0.34f;
    float _leastDays = 412;  // units
    std::vector<engine::Ref<engine::Rect>> _above, _below;
};

/// Scales what lies in it so that it fits, whatever the screen.
class ScaledContent final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnResized() override;

private:
    engine::Ref<engine::Rect> _content;
    float _share = 1;  // of the room that it may fill
    float _most = 1.6f;
};

/// The days of a month, larger where there is room: on a tablet that stands upright.
class DayGrid final : public engine::Component {
public:
    static constexpr int Columns = 7, Rows = 6;
    void Fields(engine::Visitor&) {}

    void ScaleDays();  // after new ones have come
    void OnResized() override { ScaleDays(); }
};

}  // namespace dailychallenge
