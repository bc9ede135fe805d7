#pragma once

#include "services/features/IAwardsInitializer.h"
#include "services/features/IDailyChallengeFacade.h"
#include "services/features/ITournamentsFacade.h"

namespace services {

// Stand-ins for features that aren't configured, so that the game can always call them.

class DummyDailyChallengeFacade final : public IDailyChallengeFacade {
public:
    bool IsEnabled() const override { return false; }
    bool OpenCalendar(ShowCalendarPlacement, std::optional<engine::Date>) override { return false; }
    float GetProgressForDay(engine::Date) override { return 0; }
    int GetCompletedDaysForMonth(engine::Date) override { return 0; }
    int GetCompletedCupsCount() override { return 0; }
    std::shared_ptr<gameplay::LevelData> TryGetLevel(engine::Date) override { return nullptr; }
    std::optional<std::string> GetResourceString(engine::Date, std::string_view) override { return {}; }
    void SetUserLevel(std::string) override {}
};

class DummyTournamentsFacade final : public ITournamentsFacade {
public:
    bool IsEnabled() const override { return false; }
    bool HasActiveAndVisibleTournament() const override { return false; }
    void OnLevelCompleted(int) override {}
    void SetScoreGroup(int) override {}
    bool IsBannerShown() const override { return false; }
    void SetIsBannerAllowed(bool) override {}
};

class DummyAwardsInitializer final : public IAwardsInitializer {
public:
    bool IsAwardsFeatureEnabled() const override { return false; }
    int GetTotalUnwatched() const override { return 0; }
    std::shared_ptr<const ui::MeWindowElementSettingsBase> HubEntry() const override { return nullptr; }
    void OpenWindow(ui::IWindowsManager&, AwardsScreenData) override {}

private:
    void OnInitialize() override { SetInitialized(); }
};

}  // namespace services
