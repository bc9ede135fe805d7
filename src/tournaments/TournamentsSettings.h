#pragma once

#include "banners/WidgetId.h"
#include "banners/cards/CardRule.h"
#include "engine/data/Keys.h"
#include "platform/network/ServerLink.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace tournaments {

/// assets/tournaments/settings.xml. A game without that file hasn't got the feature.
struct TournamentsSettings {
    void Fields(engine::Visitor& visit);

    bool IsTournamentsEnabled = true;  // as long as the remote key `tournaments_enabled` says nothing else
    std::string Server;                // without a slash at its end
    float RequestTimeout = 5;          // seconds
    std::string DefaultPackage;        // for tournaments that name none
    std::string BannerType;            // of the banners that packages bring; none: the one without a type

    /// The player meets tournaments once they have come to this level; what they won before doesn't count.
    std::uint32_t FirstLevel = 1;

    // ---- What its banner, card and screens say
    engine::TextKey BannerDescKey = "tournaments_banner_score"_text;  // none: the banner has no title
    banners::CardRule Card;  // after which levels, and which of the two
    int CardPriority = 2;
    banners::QuellWidgetId PromoWidgetId{1, 0, 0}, ProgressWidgetId{1, 0, 1};  // names for the win screen
    bool UseStarIconOnWidget = false;  // points are called stars there
    engine::TextKey WidgetSecondRowTotalCustomKey, WidgetSecondRowMaxCustomKey;  // what they are called else
    bool UseStarIconForPlayerOnLeaderboard = false;                              // beside the player's points
    bool LeaderboardsSwipe = false;         // two boards are turned by finger, too, not only by their tabs
    std::optional<int> ScreenSortingOrder;  // above or below other canvases

    // ---- How many levels are left until the player is placed, on the card and on the screen
    engine::TextKey WidgetCalibrationLevelKey = "tournaments_widget_calibration"_text;
    engine::TextKey WidgetCalibrationSingleLevelKey = "tournaments_widget_calibration_1"_text;
    engine::TextKey CalibrationManyLevelsLeftKey = "tournaments_calibration_description"_text;
    engine::TextKey CalibrationOneLevelLeftKey = "tournaments_calibration_description_1"_text;

    // ---- What its popups say
    engine::TextKey CalibrationFinishKey = "tournaments_calibration_finish_description_points"_text;
    engine::TextKey PromoPopupDescriptionKey = "tournaments_promo_popup_text_points"_text;
    engine::TextKey AvatarsPromotionPopupCustomKey;  // none: who wins the avatar
    std::vector<engine::TextKey> TutorialDescKey;    // page by page; those without one keep their own text
    bool TutorialIsStars = true;                     // medals await the best, else a cup
    std::optional<int> PopUpSortingOrder;            // above or below other canvases
};

}  // namespace tournaments
