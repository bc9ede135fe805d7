#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"
#include "events/core/life/EventsReward.h"
#include "ui/effects/Gradient.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace events {

// Files in an event's packages that several kinds of events have, by their names in `EventContent`:
//
//   banner       engine::Template     from `events/ui/banner`, see EventBannerArt
//   tutorial     ui::SlidedPages      pages from `events/ui/tutorial_page`. `tutorial_any` replaces it if
//                                     levels of any mode count, `tutorial_points` if points do
//   promo        EventPromo
//   won, over    engine::Template     a picture from `events/ui/panel`, or an animation
//   given        engine::Template     the same for a single award, which is shown at the node `award`
//   card         EventCard            the card after a level
//   awards       EventAwards          their pictures and names, and pages for rewards
//   before_win   engine::Template     see BeforeWin
//   windows      ui::UiSceneSettings  the event's own forms of its screen and popups

/// The form of the popup that invites the player to an event.
enum class PromoPopupType {
    None,
    Default,
    DefaultWithCloseButton,
    WithGradientAndCloseButton,
    WithGradient,
};
engine::InCamelCase Names(PromoPopupType);

struct EventPromo {
    void Fields(engine::Visitor& visit);

    PromoPopupType Kind = PromoPopupType::Default;
    std::shared_ptr<const engine::Template> Content;
    // ---- Only for popups with a gradient
    std::vector<ui::GradientStop> GradientPoints;  // none: `promopopup_gradient_bottom` and `…_top`
    float GradientAngle = 0;
    std::shared_ptr<const engine::Template> Background;  // behind everything else, as high as the popup
};

/// The card after a level that invites the player. For its colors, see `banners::PromoCardData`.
struct EventCard {
    void Fields(engine::Visitor& visit);

    std::shared_ptr<const engine::Sprite> Picture;     // the card's picture, 48 by 48 units
    std::shared_ptr<const engine::Sprite> Background;  // a picture behind everything else on the card
};

struct EventAward {
    void Fields(engine::Visitor& visit);

    std::uint32_t Value = 0;  // the award's number in the event's balance
    std::uint32_t Id = 0;     // the award's id in the awards' catalog; never given to another award
    std::string Name;         // "harbour_stamp": its texts are `PREFIXaward_NAME` and `PREFIXaward_NAME_text`
    std::shared_ptr<const engine::Sprite> Picture;  // none: the picture in the awards' catalog
};

/// The event's own page for one type of rewards, in the popup after a level. The game puts the amount beside
/// it.
struct EventRewardPage {
    void Fields(engine::Visitor& visit);

    EventsRewardType RewardType = EventsRewardType::Hints;
    std::shared_ptr<const engine::Template> RewardPage;  // as large as the page
    /// The page's text when all levels are won, and the one until then. Empty: the usual text for hints.
    engine::TextKey LocalizationKey, LocalizationKeyInProcess;
};

struct EventAwards {
    void Fields(engine::Visitor& visit);

    const EventAward* Find(std::uint32_t value) const;
    /// The event's own page for this type of rewards, or none.
    const EventRewardPage* GetRewardPage(EventsRewardType type) const;

    std::vector<EventAward> Awards;
    std::vector<EventRewardPage> CommonRewardPages;
    /// The page of an award that comes together with rewards. The award is shown at the node `award`. None:
    /// the game's page.
    std::shared_ptr<const engine::Template> AwardPageAdditional;
};

}  // namespace events
