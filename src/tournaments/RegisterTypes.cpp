#include "tournaments/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "tournaments/TournamentsSettings.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/ui/CalibrationWindow.h"
#include "tournaments/ui/StandingsCard.h"
#include "tournaments/ui/StandingsPanel.h"
#include "tournaments/ui/TournamentBanner.h"
#include "tournaments/ui/gifts/Gifts.h"
#include "tournaments/ui/popups/NicknamePopup.h"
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
            NicknamePopup,
            PromoLook,
            TournamentBanners,
            TournamentTutorial,
            RiseMark,
            BannerArt,
            StandingsCard,
            CalibrationWindow,
            StandingsList,
            StandingsWindow,
            StandingsPanel>();
    engine::Types().AllowInPackages<PromoLook, TournamentBanners>();
    engine::Types().AllowInPackages({"tournaments/avatar_to_win",
        "tournaments/banner",
        "tournaments/calibration",
        "tournaments/calibration_tablet",
        "tournaments/nickname",
        "tournaments/standings",
        "tournaments/standings_panel",
        "tournaments/tutorial",
        "tournaments/tutorial_1",
        "tournaments/tutorial_2",
        "tournaments/tutorial_3",
        "tournaments/tutorial_page",
        "tournaments/won_medal"});
    core::KnownRecords()
        .Add<TournamentsRequestData,
            TournamentsResponseData,
            TournamentsResponseTournamentData,
            CommonPersistentData,
            CachedResourcesData,
            LastRequestData,
            UserTokenData,
            SavedGameInfoData,
            TournamentsSavedGameResultsData,
            TournamentsUiData,
            TournamentsEventProgressData,
            TournamentInfoData,
            TournamentsMigrationData,
            TournamentsEdmData>();
}

}  // namespace tournaments
