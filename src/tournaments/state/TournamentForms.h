#pragma once

#include "engine/data/Fields.h"
#include "engine/scene/Template.h"
#include "tournaments/state/PromoLook.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ui {
struct SlidedPages;
class UiSceneSettings;
}  // namespace ui

namespace tournaments {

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

/// What a tournament's package may bring in a form of its own. None: the game's.
struct TournamentForms {
    std::shared_ptr<const PromoLook> Promo;
    std::shared_ptr<const ui::SlidedPages> Tutorial;
    /// On the result's pages: a medal, from `tournaments/hanging_medal`, and a picture for the player at the
    /// node that is `avatars/avatar`.
    std::shared_ptr<const engine::Template> Award, AvatarAward;
    std::shared_ptr<const engine::Template> Banner;
    std::shared_ptr<const ui::UiSceneSettings> Windows;
};

}  // namespace tournaments
