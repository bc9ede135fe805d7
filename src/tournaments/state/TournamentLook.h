#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/base/EnumNames.h"
#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ui {
struct SlidedPages;
class UiSceneSettings;
}  // namespace ui

namespace tournaments {

enum class PromoForm { None, Default, DefaultWithCloseButton, Gradient, GradientWithCloseButton };
engine::InCamelCase Names(PromoForm);

/// The invitation to a tournament: "promo.xml" in its package.
struct PromoLook {
    void Fields(engine::Visitor& visit) { VISIT(Form, Content); }

    /// The form of the invitation: a plain card with a title and a countdown, or a card with the tournament's
    /// colors.
    PromoForm Form = PromoForm::GradientWithCloseButton;
    std::shared_ptr<const engine::Template> Content;  // null: the invitation shows the banner's picture
};

/// Banners for the menu, made from `tournaments/banner`: "banners.xml" in a tournament's package. The game's
/// settings choose one by its type.
struct TournamentBanners {
    struct Banner {
        void Fields(engine::Visitor& visit);
        std::string Type;
        std::shared_ptr<const engine::Template> Template;
    };
    void Fields(engine::Visitor& visit);
    std::shared_ptr<const engine::Template> Find(std::string_view type) const;

    std::vector<Banner> Banners;
};

/// The parts that a tournament's package brings. The game's own part is used for each one that is missing.
struct TournamentLook {
    /// Texts and colors for the `core::FeatureScope` above everything that shows the tournament. The texts
    /// may include the units of countdowns: "tournaments_active_timer_d" and similar keys.
    std::shared_ptr<const core::FeatureContent> Content;
    std::shared_ptr<const engine::Sprite> Banner;
    std::shared_ptr<const engine::Sprite> Left, Right;  // pictures at the edges of a screen's head
    /// The picture on the card that invites the player. Null: the banner's picture, on the usual background.
    std::shared_ptr<const engine::Sprite> Card, ArabicCard, CardGround;

    std::shared_ptr<const PromoLook> Promo;
    std::shared_ptr<const ui::SlidedPages> Tutorial;
    /// Templates for the pages of the result: what is around a medal, made from `tournaments/won_medal`, and
    /// a picture with the player's avatar in the node that is made from `avatars/avatar`.
    std::shared_ptr<const engine::Template> Award, AvatarAward;
    std::shared_ptr<const engine::Template> BannerTemplate;
    std::shared_ptr<const ui::UiSceneSettings> Windows;
};

}  // namespace tournaments
