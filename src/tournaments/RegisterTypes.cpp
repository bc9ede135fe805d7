#include "tournaments/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "tournaments/TournamentsSetup.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/ui/StandingsWindow.h"
#include "tournaments/ui/gifts/Gifts.h"

namespace tournaments {

namespace {

template <class... Records>
void AddRecords() {
    (core::KnownRecords().Add<Records>(), ...);
}

}  // namespace

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<TournamentsSettings>("TournamentsSettings");
    types.Add<PlaceBadge>("PlaceBadge");
    types.Add<PlayerRow>("PlayerRow");
    types.Add<Podium>("Podium");
    types.Add<Gifts>("Gifts");
    types.Add<StandingsList>("StandingsList");
    types.Add<StandingsWindow>("StandingsWindow");
    AddRecords<TournamentsRequestData,
        TournamentsResponseData,
        CommonPersistentData,
        CachedResourcesData,
        LastRequestData,
        UserTokenData,
        TournamentsSavedGameResultsData,
        TournamentsUiData,
        TournamentsEventProgressData,
        TournamentInfoData,
        TournamentsMigrationData>();
}

}  // namespace tournaments
