#include "tournaments/TournamentsSettings.h"

#include "engine/assets/Assets.h"

namespace tournaments {

void TournamentsSettings::Fields(engine::Visitor& visit) {
    VISIT(IsTournamentsEnabled,
        Server,
        RequestTimeout,
        DefaultPackage,
        BannerType,
        BannersOrderPriority,
        BannerDescKey,
        Card,
        CardPriority,
        PromoWidgetId,
        ProgressWidgetId,
        BaseWidgetTemplate,
        PromoWidgetContentTemplate,
        ProgressWidgetTemplate,
        ProgressWidgetContentTemplate,
        UseStarIconOnWidget,
        WidgetSecondRowTotalCustomKey,
        WidgetSecondRowMaxCustomKey,
        UseStarIconForPlayerOnLeaderboard,
        LeaderboardsSwipe,
        EnabledAutorotation,
        ScreenSortingOrder,
        WidgetCalibrationLevelKey,
        WidgetCalibrationSingleLevelKey,
        CalibrationManyLevelsLeftKey,
        CalibrationOneLevelLeftKey,
        CalibrationFinishKey,
        PromoPopupDescriptionKey,
        AvatarsPromotionPopupCustomKey,
        TutorialDescKey,
        TutorialIsStars,
        PopUpSortingOrder);
}

}  // namespace tournaments
