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

/// How a tournament invites the player: "promo.xml" in its package.
struct PromoLook {
    void Fields(engine::Visitor& visit) { VISIT(Form, Content); }

    /// A plain card with its title on top and a countdown, or the tournament's colors all over.
    PromoForm Form = PromoForm::GradientWithCloseButton;
    std::shared_ptr<const engine::Template> Content;  // none: its banner's picture
};

/// "banners.xml" in a tournament's package: banners for the menu, from `tournaments/banner`. The game's
/// settings say which type it takes.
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

/// What a tournament's package brings. Where it has no form of its own, the game's serves.
struct TournamentLook {
    /// For the `core::FeatureScope` above all that shows the tournament. It may name the units of countdowns:
    /// "tournaments_active_timer_d" and the like.
    std::shared_ptr<const core::FeatureContent> Content;
    std::shared_ptr<const engine::Sprite> Banner;
    std::shared_ptr<const engine::Sprite> Left, Right;  // at the edges of a screen's head
    /// Of the card that invites the player. None: the banner's picture, on the usual ground.
    std::shared_ptr<const engine::Sprite> Card, ArabicCard, CardGround;

    std::shared_ptr<const PromoLook> Promo;
    std::shared_ptr<const ui::SlidedPages> Tutorial;
    /// On the result's pages: a medal, from `tournaments/hanging_medal`, and a picture for the player at the
    /// node that is `avatars/avatar`.
    std::shared_ptr<const engine::Template> Award, AvatarAward;
    std::shared_ptr<const engine::Template> BannerTemplate;
    std::shared_ptr<const ui::UiSceneSettings> Windows;
};

}  // namespace tournaments
