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

/// What happens when the player taps Play. If the day's level isn't on the device yet, its pack is downloaded
/// first. During that time, the button shows a ring and a hint (`dc_loading_hint`), and takes no taps. Then
/// the level starts, or a popup says why there is none.
class PlayButton final : public engine::Tracked {
public:
    PlayButton(DailyProgress& progress, DailyLevels& levels, DailyDelivery& delivery);

    /// If the day's level was begun, a small window above the button asks whether to continue it or start
    /// again. Without a button, as on the banner, the level continues at once.
    void Press(engine::Date day, PlayClickSource source, engine::Ref<engine::Node> button = {});
    /// Call this when the player chooses another day of the month. If Play waits for the month's pack, this
    /// day's level starts then.
    void Choose(engine::Date day) {
        if (_wanted) _wanted->Day = day;
    }
    /// Call this when the player looks at another month or has left the calendar. Then the level doesn't
    /// start when its pack arrives.
    void StopWaiting();

    bool IsWaiting() const { return _wanted.has_value(); }  // whether Play waits for the day's pack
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
