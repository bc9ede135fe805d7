#pragma once

#include "engine/tween/Tween.h"
#include "tournaments/state/StandingsState.h"
#include "tournaments/ui/PlaceBadge.h"

#include <functional>

namespace tournaments {

/// The moment of the result: a medal comes down on its ribbon, and swings until it hangs still.
class HangingMedal final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_medal); }

    /// It is out of sight until it falls.
    void Show(const WonMedal& won);
    void Fall(std::function<void()> onArrived);

private:
    engine::Ref<PlaceBadge> _medal;
    float _height = 0;  // where it hangs
    engine::Tween _fall, _swing;
};

}  // namespace tournaments
