#include "tournaments/TournamentsSetup.h"

namespace tournaments {

void TournamentsSettings::Fields(TournamentsSettings& self, engine::Visitor& visit) {
    visit("isTournamentsEnabled", self.IsTournamentsEnabled);
    visit("server", self.Server);
    visit("requestTimeout", self.RequestTimeout);
    visit("defaultPackage", self.DefaultPackage);
    visit("bannerType", self.BannerType);
    visit("firstLevel", self.FirstLevel);
    visit("bannerDescKey", self.BannerDescKey);
    visit("card", self.Card);
    visit("cardPriority", self.CardPriority);
    visit("promoWidgetId", self.PromoWidgetId);
    visit("progressWidgetId", self.ProgressWidgetId);
    visit("useStarIconOnWidget", self.UseStarIconOnWidget);
    visit("widgetSecondRowTotalCustomKey", self.WidgetSecondRowTotalCustomKey);
    visit("widgetSecondRowMaxCustomKey", self.WidgetSecondRowMaxCustomKey);
    visit("useStarIconForPlayerOnLeaderboard", self.UseStarIconForPlayerOnLeaderboard);
    visit("leaderboardsSwipe", self.LeaderboardsSwipe);
    visit("screenSortingOrder", self.ScreenSortingOrder);
    visit("widgetCalibrationLevelKey", self.WidgetCalibrationLevelKey);
    visit("widgetCalibrationSingleLevelKey", self.WidgetCalibrationSingleLevelKey);
    visit("calibrationManyLevelsLeftKey", self.CalibrationManyLevelsLeftKey);
    visit("calibrationOneLevelLeftKey", self.CalibrationOneLevelLeftKey);
    visit("calibrationFinishKey", self.CalibrationFinishKey);
    visit("promoPopupDescriptionKey", self.PromoPopupDescriptionKey);
    visit("avatarsPromotionPopupCustomKey", self.AvatarsPromotionPopupCustomKey);
    visit("tutorialDescKey", self.TutorialDescKey);
    visit("tutorialIsStars", self.TutorialIsStars);
    visit("popUpSortingOrder", self.PopUpSortingOrder);
}

}  // namespace tournaments
