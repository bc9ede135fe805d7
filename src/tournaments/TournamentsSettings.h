#pragma once

#include "banners/WidgetId.h"
#include "banners/cards/CardRule.h"
#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "platform/network/ServerLink.h"

#include <memory>
#include <string>
#include <vector>

namespace tournaments {

/// The record assets/tournaments/settings.xml. Without that file the game doesn't have the feature.
struct TournamentsSettings {
    void Fields(engine::Visitor& visit);

    bool IsTournamentsEnabled = true;  // used unless the remote key `tournaments_enabled` says otherwise
    std::string Server;                // without a slash at its end
    float RequestTimeout = 5;          // seconds to wait for an answer
    std::string DefaultPackage;        // for tournaments without a package of their own
    std::string BannerType;  // chooses one of the banners in a package; empty: the banner without a type
    int BannersOrderPriority = 2;  // the place of the banner in the menu

    // ---- The banner, the card and the screens of a tournament
    engine::TextKey BannerDescKey = "tournaments_banner_score"_text;  // empty: the banner has no title
    banners::CardRule Card;  // the levels after which a card appears, and which kind
    int CardPriority = 2;
    // The ids of the cards on the win screen.
    banners::QuellWidgetId PromoWidgetId{1, 0, 0}, ProgressWidgetId{1, 0, 1};
    // Other templates for the cards: the card around the invitation, from `banners/card`, and its content,
    // from `banners/promo`; the same for the player's progress, whose content is from `tournaments/card`.
    std::shared_ptr<const engine::Template> BaseWidgetTemplate, PromoWidgetContentTemplate;
    std::shared_ptr<const engine::Template> ProgressWidgetTemplate, ProgressWidgetContentTemplate;
    bool UseStarIconOnWidget = false;  // the card calls the points stars
    // Other names for the points on the card.
    engine::TextKey WidgetSecondRowTotalCustomKey, WidgetSecondRowMaxCustomKey;
    bool UseStarIconForPlayerOnLeaderboard = false;  // there is a star beside the player's points
    bool LeaderboardsSwipe = false;  // the player can also swipe between two boards, not only use their tabs
    bool EnabledAutorotation = false;  // true keeps the screen from turning while the rows of a board move
    // Replaces the drawing order of the screens among all windows. Below 0: each screen keeps its own.
    int ScreenSortingOrder = -1;

    // ---- Texts that say how many levels the player must still win to be in the standings
    engine::TextKey WidgetCalibrationLevelKey = "tournaments_widget_calibration"_text;
    engine::TextKey WidgetCalibrationSingleLevelKey = "tournaments_widget_calibration_1"_text;
    engine::TextKey CalibrationManyLevelsLeftKey = "tournaments_calibration_description"_text;
    engine::TextKey CalibrationOneLevelLeftKey = "tournaments_calibration_description_1"_text;

    // ---- The popups of a tournament
    engine::TextKey CalibrationFinishKey = "tournaments_calibration_finish_description_points"_text;
    engine::TextKey PromoPopupDescriptionKey = "tournaments_promo_popup_text_points"_text;
    engine::TextKey AvatarsPromotionPopupCustomKey;  // explains how to win the avatar; empty: the usual text
    // The texts of the tutorial, one for each page. Pages without a text here keep that of their template.
    std::vector<engine::TextKey> TutorialDescKey;
    bool TutorialIsStars = true;  // the best players win medals; false: a cup
    int PopUpSortingOrder = -1;   // the same for the popups as `ScreenSortingOrder` for the screens
};

}  // namespace tournaments
