#pragma once

#include "gameplay/board/ReleaseRules.h"

#include <optional>
#include <vector>

namespace gameplay {

class GameSaveDataManager;

/// A level in play, without drawing or clock: what a tap does, and how the level stands. The arrows' states
/// are those in the level's save, which outlives this object; hearts and moves are counted there, too, by who
/// hears of them.
class LevelPlay final {
public:
    enum class Phase {
        Playing,
        Losing,  // the last heart is gone, and the arrow that took it still bounces
        Lost,
        Won,
    };
    struct Move {
        std::optional<ReleaseRules::Blocker> By;  // none: the arrow leaves
        bool IsNewMistake = false;                // only the first one of an arrow costs a heart
    };

    /// The save holds a level.
    explicit LevelPlay(GameSaveDataManager& save);

    const ReleaseRules& Rules() const { return _rules; }
    const LevelData* Level() const;  // none once it is won and its save cleared
    /// Without a level they are all at rest, as on the win screen.
    ArrowState State(int arrow) const;
    Phase PhaseNow() const;

    /// For an arrow on the field.
    Move Tap(int arrow);
    /// Whether the level is lost with it. The answer is yes once, however many arrows bounce.
    bool BounceEnded(int arrow);

    /// Those that may leave and aren't shown as a hint yet.
    std::vector<int> Hints() const;
    void Hint(int arrow) { SetState(arrow, ArrowState::Hint); }

private:
    static constexpr int None = -1;
    void SetState(int arrow, ArrowState state);

    GameSaveDataManager& _save;
    ReleaseRules _rules;
    int _lastMistake = None;  // whose bounce decides; none once it has ended
};

}  // namespace gameplay
