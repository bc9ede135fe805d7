#pragma once

#include "engine/data/Fields.h"
#include "platform/network/ServerLink.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace tournaments {

/// assets/tournaments/settings.xml. A game without that file hasn't got the feature.
struct TournamentsSettings {
    static void Fields(TournamentsSettings& self, engine::Visitor& visit);

    bool IsTournamentsEnabled = true;  // as long as the remote key `tournaments_enabled` says nothing else
    std::string Server;                // without a slash at its end
    float RequestTimeout = 5;          // seconds
    std::string DefaultPackage;        // for tournaments that name none

    // ---- What its popups say
    std::string CalibrationFinishKey = "tournaments_calibration_finish_description_points";
    std::string PromoPopupDescriptionKey = "tournaments_promo_popup_text_points";
    std::string AvatarsPromotionPopupCustomKey;  // none: who wins the avatar
    std::vector<std::string> TutorialDescKey;    // page by page; those without one keep their own text
    bool TutorialIsStars = true;                 // medals await the best, else a cup
    std::optional<int> PopUpSortingOrder;        // above or below other canvases
};

/// What the module is given.
struct TournamentsSetup {
    std::shared_ptr<const TournamentsSettings> Settings;
};

}  // namespace tournaments
