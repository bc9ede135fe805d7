#pragma once

#include "gameplay/board/ReleaseRules.h"

#include <optional>
#include <vector>

namespace gameplay {

class GameSaveDataManager;

/// A level in play, without drawing or clock: what a tap does, and whether the level is won or lost. The
/// arrows' states are those in the level's save, which outlives this object. Hearts and moves are also
/// counted in that save, but by the callers.
class LevelPlay final {
public:
    enum class Phase {
        Playing,
        Losing,  // the last heart is gone, and the arrow that took it still bounces
        Lost,
        Won,
    };
    struct Move {
        std::optional<ReleaseRules::Blocker> By;  // the arrow in the way; none: the tapped arrow leaves
        bool IsNewMistake = false;  // the first mistake with this arrow: only that costs a heart
    };

    /// `save` must already hold the level to play.
    explicit LevelPlay(GameSaveDataManager& save);

    const ReleaseRules& Rules() const { return _rules; }
    const LevelData* Level() const;  // null after a win, when the save is empty
    /// The state of an arrow. Without a level, as on the win screen, all arrows are at rest.
    ArrowState State(int arrow) const;
    Phase PhaseNow() const;

    /// Taps an arrow that is on the field.
    Move Tap(int arrow);
    /// Call this when an arrow's bounce has ended. Returns whether the level ends with it: that is true only
    /// once, however many arrows bounce.
    bool BounceEnded(int arrow);

    /// The arrows that may leave and aren't shown as a hint yet.
    std::vector<int> Hints() const;
    void Hint(int arrow) { SetState(arrow, ArrowState::Hint); }

private:
    static constexpr int None = -1;
    void SetState(int arrow, ArrowState state);

    GameSaveDataManager& _save;
    ReleaseRules _rules;
    int _lastMistake = None;  // the arrow whose bounce ends the level; none once it has ended
};

}  // namespace gameplay
