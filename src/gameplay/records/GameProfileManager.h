#pragma once

#include "core/container/Service.h"
#include "core/storage/SavedRecord.h"
#include "gameplay/records/ProfileRecords.h"

namespace platform {
class IQuellAppController;
}

namespace gameplay {

/// How far the player has come: levels by game mode, hints, play time.
class GameProfileManager final : public core::Service<platform::IQuellAppController> {
public:
    explicit GameProfileManager(core::LocalStorage& storage);

    static constexpr std::uint32_t MostLevels = 100'000;  // that anybody may have won
    std::uint32_t GetLevelsCompleted(GameMode mode) const { return CountOf(_data->LevelsCompleted, mode); }
    void AddLevelsCompleted(GameMode mode, std::uint32_t value) {
        SetLevelsCompleted(mode, GetLevelsCompleted(mode) + value);
    }
    void SetLevelsCompleted(GameMode mode, std::uint32_t value);
    /// Of the main level that is played now or next, as the player counts.
    std::uint32_t NextLevelNumber() const { return GetLevelsCompleted(GameMode::Default) + 1; }
    std::uint32_t GetLevelsAttempts(GameMode mode) const { return CountOf(_data->LevelsAttempts, mode); }
    void AddLevelsAttempts(GameMode mode, std::uint32_t value) {
        SetLevelsAttempts(mode, GetLevelsAttempts(mode) + value);
    }
    void SetLevelsAttempts(GameMode mode, std::uint32_t value);
    /// Of all modes.
    std::uint32_t TotalLevelsCompleted() const { return Total(_data->LevelsCompleted); }
    std::uint32_t TotalLevelsAttempts() const { return Total(_data->LevelsAttempts); }

    static constexpr std::uint32_t MostHints = 9'999;
    std::uint32_t HintsCount() const { return _data->HintsCount; }
    void SetHintsCount(std::uint32_t value);
    /// Gifts, and rewards for videos. What would be more than the most is lost.
    void AddHints(std::uint32_t more);
    bool IsZoomTutorialCompleted() const { return _data->IsZoomTutorialCompleted; }
    void SetIsZoomTutorialCompleted(bool value);

    /// Whole minutes in the foreground, of all runs. What is left of a run's last minute is forgotten.
    std::uint32_t TotalPlayMinutes() const;

    /// The level order in use, for the event log.
    const std::string& CurrentSequenceName() const { return _data->CurrentSequence; }
    void ChangeCurrentSequenceName(const std::string& name);

    engine::Event<std::uint32_t> LevelsCompletedCountChanged;  // the total
    engine::Event<std::uint32_t> LevelsAttemptsCountChanged;   // the total
    engine::Event<std::uint32_t> HintsCountChanged;
    engine::Event<bool> TutorialCompletionStateChanged;
    /// For whoever switches the guide lines from outside the game window.
    engine::Event<bool> IsGridEnabledChanged;

private:
    using Counts = std::map<GameMode, std::uint32_t>;

    void Start(platform::IQuellAppController& app) override;
    void UpdatePlayTime();
    double UncountedSeconds() const;

    static std::uint32_t CountOf(const Counts& counts, GameMode mode);
    static std::uint32_t Total(const Counts& counts);
    void Put(Counts& counts, GameMode mode, std::uint32_t value, engine::Event<std::uint32_t>& changed);

    core::SavedRecord<GameProfileData> _data;
    // By the steady clock: the device's own may be set to any year.
    std::optional<double> _stayBegan;   // none in the background
    double _secondsOfEarlierStays = 0;  // that don't make a minute yet
};

}  // namespace gameplay
