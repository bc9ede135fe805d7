#include "tournaments/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "tournaments/TournamentsSettings.h"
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

void RegisterTypes() {
    engine::Types()
        .Add<TournamentsSettings,
            PlaceBadge,
            PlayerRow,
            Podium,
            GiftBox,
            GiftBubble,
            Gifts,
            HangingMedal,
            NicknamePopup,
            PromoLook,
            TournamentBanners,
            TournamentTutorial,
            TournamentsGallery,
            ScreensGallery,
            RiseMark,
            BannerArt,
            StandingsCard,
            CalibrationWindow,
            StandingsList,
            StandingsWindow,
            StandingsPanel>();
    core::KnownRecords()
        .Add<TournamentsRequestData,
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
