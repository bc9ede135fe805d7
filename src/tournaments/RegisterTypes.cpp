#include "tournaments/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "tournaments/TournamentsSetup.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/ui/CalibrationWindow.h"
#include "tournaments/ui/ScreensGallery.h"
#include "tournaments/ui/StandingsCard.h"
#include "tournaments/ui/StandingsPanel.h"
#include "tournaments/ui/TournamentBanner.h"
#include "tournaments/ui/gifts/Gifts.h"
#include "tournaments/ui/popups/HangingMedal.h"
#include "tournaments/ui/popups/NicknamePopup.h"
#include "tournaments/ui/popups/Samples.h"
#include "tournaments/ui/popups/Tutorial.h"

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
    types.Add<GiftBox>("GiftBox");
    types.Add<GiftBubble>("GiftBubble");
    types.Add<Gifts>("Gifts");
    types.Add<HangingMedal>("HangingMedal");
    types.Add<NicknamePopup>("NicknamePopup");
    types.Add<PromoLook>("PromoLook");
    types.Add<TournamentTutorial>("TournamentTutorial");
    types.Add<TournamentsGallery>("TournamentsGallery");
    types.Add<ScreensGallery>("ScreensGallery");
    types.Add<RiseMark>("RiseMark");
    types.Add<BannerArt>("BannerArt");
    types.Add<StandingsCard>("StandingsCard");
    types.Add<CalibrationWindow>("CalibrationWindow");
    types.Add<StandingsList>("StandingsList");
    types.Add<StandingsWindow>("StandingsWindow");
    types.Add<StandingsPanel>("StandingsPanel");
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
