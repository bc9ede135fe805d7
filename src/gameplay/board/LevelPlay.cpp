#include "gameplay/board/LevelPlay.h"

#include "gameplay/records/GameSaveDataManager.h"

namespace gameplay {

LevelPlay::LevelPlay(GameSaveDataManager& save) : _save(save), _rules(*save.Model()) {}

const LevelData* LevelPlay::Level() const {
    return _save.Model();
}

ArrowState LevelPlay::State(int arrow) const {
    if (!Level()) return ArrowState::Default;
    return Level()->Arrows.at(static_cast<std::size_t>(arrow)).State;
}

void LevelPlay::SetState(int arrow, ArrowState state) {
    _save.Model()->Arrows.at(static_cast<std::size_t>(arrow)).State = state;
}

LevelPlay::Phase LevelPlay::PhaseNow() const {
    if (_rules.IsEmpty()) return Phase::Won;
    if (_save.LivesRemaining() > 0) return Phase::Playing;
    return _lastMistake == None ? Phase::Lost : Phase::Losing;
}

LevelPlay::Move LevelPlay::Tap(int arrow) {
    const auto blocker = _rules.FindBlocker(arrow);
    if (!blocker) {
        SetState(arrow, ArrowState::Solved);
        _rules.Remove(arrow);
        return {};
    }
    // Further taps don't delay the end of a level that is lost.
    if (PhaseNow() != Phase::Losing) _lastMistake = arrow;
    const bool isNew = State(arrow) != ArrowState::Mistake;
    SetState(arrow, ArrowState::Mistake);
    return {blocker, isNew};
}

bool LevelPlay::BounceEnded(int arrow) {
    if (arrow != _lastMistake) return false;
    const bool isLost = PhaseNow() == Phase::Losing;
    _lastMistake = None;
    return isLost;
}

std::vector<int> LevelPlay::Hints() const {
    std::vector<int> arrows = _rules.Releasable();
    std::erase_if(arrows, [this](int arrow) { return State(arrow) == ArrowState::Hint; });
    return arrows;
}

}  // namespace gameplay
