#include "tournaments/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "tournaments/TournamentsSetup.h"
#include "tournaments/records/StoredRecords.h"

namespace tournaments {

namespace {

template <class... Records>
void AddRecords() {
    (core::KnownRecords().Add<Records>(), ...);
}

}  // namespace

void RegisterTypes() {
    engine::Types().Add<TournamentsSettings>("TournamentsSettings");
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
