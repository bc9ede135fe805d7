#include "gameplay/records/GameProfileManager.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"

#include <algorithm>

namespace gameplay {

void GameProfileManager::OnStart(platform::IQuellAppController& app) {
    _lastStartTime = engine::Clock().UtcNow();
    app.AppStateChanged.Add(*this, [this](platform::QuellAppState state) {
        if (state == platform::QuellAppState::background) UpdatePlayTime();
        _lastStartTime = engine::Clock().UtcNow();
    });
    engine::Device().Quitting.Add(*this, &GameProfileManager::UpdatePlayTime);
}

// ---- Levels

std::uint32_t GameProfileManager::CountOf(const Counts& counts, GameMode mode) {
    const auto count = counts.find(mode);
    return count != counts.end() ? count->second : 0;
}

std::uint32_t GameProfileManager::Total(const Counts& counts) {
    std::uint32_t total = 0;
    for (const auto& [mode, count] : counts) total += count;
    return total;
}

void GameProfileManager::Put(
    Counts& counts, GameMode mode, std::uint32_t value, engine::Event<std::uint32_t>& changed) {
    counts[mode] = value;
    SaveData();
    changed.Raise(Total(counts));
}

void GameProfileManager::AddLevelsCompleted(GameMode mode, std::uint32_t value) {
    if (value == 0) return;
    Put(Data().LevelsCompleted, mode, GetLevelsCompleted(mode) + value, LevelsCompletedCountChanged);
}

void GameProfileManager::SetLevelsCompleted(GameMode mode, std::uint32_t value) {
    if (GetLevelsCompleted(mode) == value) return;
    Put(Data().LevelsCompleted, mode, value, LevelsCompletedCountChanged);
}

void GameProfileManager::AddLevelsAttempts(GameMode mode, std::uint32_t value) {
    Put(Data().LevelsAttempts, mode, GetLevelsAttempts(mode) + value, LevelsAttemptsCountChanged);
}

void GameProfileManager::SetLevelsAttempts(GameMode mode, std::uint32_t value) {
    if (GetLevelsAttempts(mode) == value) return;
    Put(Data().LevelsAttempts, mode, value, LevelsAttemptsCountChanged);
}

// ---- The rest

void GameProfileManager::SetHintsCount(std::uint32_t value) {
    if (Data().HintsCount == value) return;
    Data().HintsCount = value;
    SaveData();
    HintsCountChanged.Raise(value);
}

void GameProfileManager::SetIsZoomTutorialCompleted(bool value) {
    if (Data().IsZoomTutorialCompleted == value) return;
    Data().IsZoomTutorialCompleted = value;
    SaveData();
    TutorialCompletionStateChanged.Raise(value);
}

void GameProfileManager::ChangeCurrentSequenceName(const std::string& name) {
    Data().CurrentSequence = name;
    SaveData();
}

std::uint32_t GameProfileManager::MinutesOfThisStay() const {
    // The clock may have been set back.
    return static_cast<std::uint32_t>(
        std::max(0.0, (engine::Clock().UtcNow() - _lastStartTime).TotalMinutes()));
}

void GameProfileManager::UpdatePlayTime() {
    if (const std::uint32_t minutes = MinutesOfThisStay(); minutes != 0) {
        Data().TotalPlayedMinutes += minutes;
        SaveData();
    }
    _lastStartTime = engine::Clock().UtcNow();
}

}  // namespace gameplay
