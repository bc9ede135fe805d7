#include "gameplay/records/GameProfileManager.h"

#include "core/data/ApplicationUtils.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>

namespace gameplay {

namespace {

/// A damaged profile may hold any number. An impossible count is dropped, and the list of won levels may
/// replace it.
void BringIntoBounds(GameProfileData& data) {
    data.HintsCount = std::min(data.HintsCount, GameProfileManager::MostHints);
    for (auto* counts : {&data.LevelsCompleted, &data.LevelsAttempts}) {
        std::erase_if(
            *counts, [](const auto& count) { return count.second > GameProfileManager::MostLevels; });
    }
}

}  // namespace

GameProfileManager::GameProfileManager(core::LocalStorage& storage)
    : _data(storage, core::ApplicationUtils::SaveDirectory(), "GameProfileData", {.Mend = &BringIntoBounds}) {
}

void GameProfileManager::Start(platform::IQuellAppController& app) {
    _stayBegan = engine::Clock().Real();
    app.AppStateChanged.Add(*this, [this](platform::QuellAppState state) {
        UpdatePlayTime();
        if (state == platform::QuellAppState::foreground) _stayBegan = engine::Clock().Real();
    });
    engine::Device().Quitting.Add(*this, &GameProfileManager::UpdatePlayTime);
    SetInitialized();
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
    if (CountOf(counts, mode) == value) return;
    counts[mode] = value;
    _data.SaveLater();
    changed.Raise(Total(counts));
}

void GameProfileManager::SetLevelsCompleted(GameMode mode, std::uint32_t value) {
    Put(_data->LevelsCompleted, mode, value, LevelsCompletedCountChanged);
}

void GameProfileManager::SetLevelsAttempts(GameMode mode, std::uint32_t value) {
    Put(_data->LevelsAttempts, mode, value, LevelsAttemptsCountChanged);
}

// ---- Hints, level order and play time

void GameProfileManager::SetHintsCount(std::uint32_t value) {
    if (_data->HintsCount == value) return;
    _data->HintsCount = value;
    _data.SaveLater();
    HintsCountChanged.Raise(value);
}

void GameProfileManager::AddHints(std::uint32_t more) {
    SetHintsCount(HintsCount() + std::min(more, MostHints - std::min(HintsCount(), MostHints)));
}

void GameProfileManager::SetIsZoomTutorialCompleted(bool value) {
    if (_data->IsZoomTutorialCompleted == value) return;
    _data->IsZoomTutorialCompleted = value;
    _data.SaveLater();
    TutorialCompletionStateChanged.Raise(value);
}

void GameProfileManager::ChangeCurrentSequenceName(const std::string& name) {
    _data->CurrentSequence = name;
    _data.SaveLater();
}

std::uint32_t GameProfileManager::MinutesOfStay() const {
    return _stayBegan ? static_cast<std::uint32_t>((engine::Clock().Real() - *_stayBegan) / 60) : 0;
}

std::uint32_t GameProfileManager::TotalPlayMinutes() const {
    return _data->TotalPlayedMinutes + MinutesOfStay();
}

void GameProfileManager::UpdatePlayTime() {
    const std::uint32_t minutes = MinutesOfStay();
    _stayBegan.reset();
    if (minutes == 0) return;
    _data->TotalPlayedMinutes += minutes;
    _data.SaveLater();
}

}  // namespace gameplay
