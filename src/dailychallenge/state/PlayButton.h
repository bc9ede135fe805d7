#pragma once

#include "dailychallenge/reports/DailyEvents.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <optional>

namespace engine {
class Node;
}

namespace dailychallenge {

class DailyChallengeGameData;
class DailyDelivery;
class DailyLevels;
class DailyProgress;

/// What Play does, and how it stands. A level whose pack is missing is fetched first: the button shows a ring
/// and a hint meanwhile (`dc_loading_hint`) and takes no taps. It ends in the level or in a popup that says
/// why there is none; nobody has to ask again.
class PlayButton final : public engine::Tracked {
public:
    PlayButton(DailyProgress& progress, DailyLevels& levels, DailyDelivery& delivery);

    /// A day that was begun offers first to go on or to start over, in a sheet that rises from the button.
    /// The banner has none and goes on at once.
    void Press(engine::Date day, PlayClickSource source, engine::Ref<engine::Node> button = {});
    /// The player looks at another month, or has left: when the pack comes, nothing starts.
    void StopWaiting();

    bool IsWaiting() const { return _wanted.has_value(); }  // for the day's pack
    engine::Event<> Changed;

private:
    struct Wanted {
        engine::Date Day;
        PlayClickSource Source;
        engine::Ref<engine::Node> Button;
    };
    bool TryStart(const Wanted& wanted);
    bool WasBegun(const DailyChallengeGameData& game) const;
    void GiveUp(PopupReason why);

    DailyProgress& _progress;
    DailyLevels& _levels;
    DailyDelivery& _delivery;
    std::optional<Wanted> _wanted;
};

}  // namespace dailychallenge
