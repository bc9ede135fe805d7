#pragma once

#include "engine/base/EnumNames.h"
#include "engine/draw/Image.h"
#include "engine/scene/Template.h"
#include "ui/effects/Gradient.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace events {

// What an event's packages bring for the parts that all kinds have in common, by the names under which
// `EventContent` has them:
//
//   banner       engine::Template     from `events/ui/banner`, see EventBannerArt
//   tutorial     ui::SlidedPages      pages from `events/ui/tutorial_page`. `tutorial_any` and
//                                     `tutorial_points` stand in for it where those count
//   promo        EventPromo
//   won, over    engine::Template     a picture from `events/ui/panel`, or whatever moves in its place
//   given        engine::Template     the same behind an award that comes alone, at its node `award`
//   card         EventCard            the card after a level
//   awards       EventAwards          their pictures and names
//   before_win   engine::Template     see BeforeWin
//   windows      ui::UiSceneSettings  its screen and popups in a form of its own

/// Whoever writes an event may leave out a picture. Then nothing is there, rather than a white box.
void ShowPicture(engine::Image& image, std::shared_ptr<const engine::Sprite> picture);

/// In which of its forms the popup comes that invites into an event.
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
    // ---- Only with a gradient
    std::vector<ui::GradientStop> GradientPoints;  // none: from `promopopup_gradient_bottom` to `…_top`
    float GradientAngle = 0;
    std::shared_ptr<const engine::Template> Background;  // behind all else, as high as the popup
};

/// The card that invites after a level. Its colors: `card_plate`, `card_title`, `card_text`.
struct EventCard {
    void Fields(engine::Visitor& visit);

    std::shared_ptr<const engine::Sprite> Picture;     // 48 by 48
    std::shared_ptr<const engine::Sprite> Background;  // behind all of it
};

struct EventAward {
    void Fields(engine::Visitor& visit);

    std::uint32_t Value = 0;  // by which the balance names it
    std::uint32_t Id = 0;     // in the awards' catalog; never given to another award
    std::string Name;         // "harbour_stamp": its texts are `PREFIXaward_NAME` and `PREFIXaward_NAME_text`
    std::shared_ptr<const engine::Sprite> Picture;  // none: as the awards' catalog has it
};

struct EventAwards {
    void Fields(engine::Visitor& visit);

    const EventAward* Find(std::uint32_t value) const;

    std::vector<EventAward> Awards;
};

}  // namespace events
