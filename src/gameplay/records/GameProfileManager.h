#pragma once

#include "core/container/Service.h"
#include "core/storage/SavedRecord.h"
#include "gameplay/records/ProfileRecords.h"

namespace platform {
class IQuellAppController;
}

namespace gameplay {

/// The player's progress: levels by game mode, hints, play time.
class GameProfileManager final : public core::Service<platform::IQuellAppController> {
public:
    explicit GameProfileManager(core::LocalStorage& storage);

    static constexpr std::uint32_t MostLevels = 100'000;  // a count above this is a sign of a damaged profile
    std::uint32_t GetLevelsCompleted(GameMode mode) const { return CountOf(_data->LevelsCompleted, mode); }
    void AddLevelsCompleted(GameMode mode, std::uint32_t value) {
        SetLevelsCompleted(mode, GetLevelsCompleted(mode) + value);
    }
    void SetLevelsCompleted(GameMode mode, std::uint32_t value);
    /// The number of the main level that is played now or next, as the player counts.
    std::uint32_t NextLevelNumber() const { return GetLevelsCompleted(GameMode::Default) + 1; }
    std::uint32_t GetLevelsAttempts(GameMode mode) const { return CountOf(_data->LevelsAttempts, mode); }
    void AddLevelsAttempts(GameMode mode, std::uint32_t value) {
        SetLevelsAttempts(mode, GetLevelsAttempts(mode) + value);
    }
    void SetLevelsAttempts(GameMode mode, std::uint32_t value);
    /// The levels won in all modes.
    std::uint32_t TotalLevelsCompleted() const { return Total(_data->LevelsCompleted); }
    std::uint32_t TotalLevelsAttempts() const { return Total(_data->LevelsAttempts); }

    static constexpr std::uint32_t MostHints = 9'999;
    std::uint32_t HintsCount() const { return _data->HintsCount; }
    void SetHintsCount(std::uint32_t value);
    /// Adds hints from gifts and videos, up to `MostHints`.
    void AddHints(std::uint32_t more);
    bool IsZoomTutorialCompleted() const { return _data->IsZoomTutorialCompleted; }
    void SetIsZoomTutorialCompleted(bool value);

    /// The time that the player has played, in whole minutes. The last, unfinished minute before each break
    /// isn't counted.
    std::uint32_t TotalPlayMinutes() const;

    /// The level order in use, for analytics.
    const std::string& CurrentSequenceName() const { return _data->CurrentSequence; }
    void ChangeCurrentSequenceName(const std::string& name);

    engine::Event<std::uint32_t> LevelsCompletedCountChanged;  // the new total
    engine::Event<std::uint32_t> LevelsAttemptsCountChanged;   // the new total
    engine::Event<std::uint32_t> HintsCountChanged;
    engine::Event<bool> TutorialCompletionStateChanged;
    /// Lets other code than the game window switch the guide lines.
    engine::Event<bool> IsGridEnabledChanged;

private:
    using Counts = std::map<GameMode, std::uint32_t>;

    void Start(platform::IQuellAppController& app) override;
    void UpdatePlayTime();
    std::uint32_t MinutesOfStay() const;

    static std::uint32_t CountOf(const Counts& counts, GameMode mode);
    static std::uint32_t Total(const Counts& counts);
    void Put(Counts& counts, GameMode mode, std::uint32_t value, engine::Event<std::uint32_t>& changed);

    core::SavedRecord<GameProfileData> _data;
    // Play time is measured by the steady clock, because the device's clock may be set to any year.
    std::optional<double> _stayBegan;  // when the game came to the foreground; none in the background
};

}  // namespace gameplay
