#pragma once

#include "gameplay/records/ProfileManagerBase.h"
#include "gameplay/records/ProfileRecords.h"

namespace gameplay {

/// How far the player has come: levels by game mode, hints, play time.
class GameProfileManager final : public ProfileManagerBase<GameProfileData> {
public:
    explicit GameProfileManager(core::LocalStorage& storage)
        : ProfileManagerBase("GameProfileData", storage) {}

    std::uint32_t GetLevelsCompleted(GameMode mode) const { return CountOf(Data().LevelsCompleted, mode); }
    void AddLevelsCompleted(GameMode mode, std::uint32_t value);
    void SetLevelsCompleted(GameMode mode, std::uint32_t value);
    /// Of the main level that is played now or next, as the player counts.
    std::uint32_t NextLevelNumber() const { return GetLevelsCompleted(GameMode::Default) + 1; }
    std::uint32_t GetLevelsAttempts(GameMode mode) const { return CountOf(Data().LevelsAttempts, mode); }
    void AddLevelsAttempts(GameMode mode, std::uint32_t value);
    void SetLevelsAttempts(GameMode mode, std::uint32_t value);
    /// Of all modes.
    std::uint32_t TotalLevelsCompleted() const { return Total(Data().LevelsCompleted); }
    std::uint32_t TotalLevelsAttempts() const { return Total(Data().LevelsAttempts); }

    std::uint32_t HintsCount() const { return Data().HintsCount; }
    void SetHintsCount(std::uint32_t value);
    bool IsZoomTutorialCompleted() const { return Data().IsZoomTutorialCompleted; }
    void SetIsZoomTutorialCompleted(bool value);

    /// Whole minutes in the foreground, of all runs. Each stay begins to count anew.
    std::uint32_t TotalPlayMinutes() const { return Data().TotalPlayedMinutes + MinutesOfThisStay(); }

    /// The level order in use, for the event log.
    const std::string& CurrentSequenceName() const { return Data().CurrentSequence; }
    void ChangeCurrentSequenceName(const std::string& name);

    engine::Event<std::uint32_t> LevelsCompletedCountChanged;  // the total
    engine::Event<std::uint32_t> LevelsAttemptsCountChanged;   // the total
    engine::Event<std::uint32_t> HintsCountChanged;
    engine::Event<bool> TutorialCompletionStateChanged;
    /// For whoever switches the guide lines from outside the game window.
    engine::Event<bool> IsGridEnabledChanged;

private:
    using Counts = std::map<GameMode, std::uint32_t>;

    void OnStart(platform::IQuellAppController& app) override;
    void UpdatePlayTime();
    std::uint32_t MinutesOfThisStay() const;

    static std::uint32_t CountOf(const Counts& counts, GameMode mode);
    static std::uint32_t Total(const Counts& counts);
    void Put(Counts& counts, GameMode mode, std::uint32_t value, engine::Event<std::uint32_t>& changed);

    engine::Date _lastStartTime;
};

}  // namespace gameplay
