#pragma once

#include "engine/tween/Tween.h"
#include "tournaments/state/StandingsState.h"
#include "tournaments/ui/PlaceBadge.h"

#include <functional>

namespace tournaments {

/// A medal that falls into view on its ribbon, and swings until it is still.
class HangingMedal final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_medal); }

    /// Hides the medal above the screen until it falls.
    void Show(const WonMedal& won);
    void Fall(std::function<void()> onArrived);

private:
    engine::Ref<PlaceBadge> _medal;
    float _height = 0;  // the height at which the medal comes to rest
    engine::Tween _fall, _swing;
};

}  // namespace tournaments
