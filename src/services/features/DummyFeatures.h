#pragma once

#include "services/features/IAwardsInitializer.h"
#include "services/features/IDailyChallengeFacade.h"
#include "services/features/ITournamentsFacade.h"

namespace services {

// The features of a game that has none: each stands in where its real one isn't configured.

class DummyDailyChallengeFacade final : public IDailyChallengeFacade {
public:
    bool IsEnabled() const override { return false; }
    bool OpenCalendar(int, int) override { return false; }
};

class DummyTournamentsFacade final : public ITournamentsFacade {
public:
    bool IsEnabled() const override { return false; }
    bool HasActiveAndVisibleTournament() const override { return false; }
};

class DummyAwardsInitializer final : public IAwardsInitializer {
public:
    bool IsAwardsFeatureEnabled() const override { return false; }
    int GetTotalUnwatched() const override { return 0; }
    std::shared_ptr<const ui::MeWindowElementSettingsBase> HubEntry() const override { return nullptr; }
    void OpenWindow(ui::IWindowsManager&) override {}

private:
    void OnInitialize() override { SetInitialized(); }
};

}  // namespace services
