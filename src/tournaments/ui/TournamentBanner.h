#pragma once

#include "banners/carousel/Banner.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "services/features/Feature.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/PlaceBadge.h"
#include "tournaments/ui/RiseMark.h"

#include <functional>
#include <optional>
#include <string>

namespace banners {
class BannerFrame;
}

namespace tournaments {

/// The picture on the banner: the tournament's own one, or the player's place with the neighbours.
class BannerArt final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    enum class Look {
        Picture,
        PictureAboveTitle,  // the tournament's picture, but smaller, to leave room for a title
        Place,
    };
    void Show(const StandingsState& standings, Look look);

private:
    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _places;
    engine::Ref<engine::Node> _above, _below;  // the places above and below the player's; may be missing
    engine::Ref<core::LocalizedSdfTextField> _placeAbove, _placeBelow;
    engine::Ref<PlaceBadge> _place;
    engine::Ref<RiseMark> _rise;
    engine::Ref<engine::Node> _news;
    engine::Ref<engine::Node> _over;  // visible once the tournament is over; may be missing
};

/// The tournament's banner in the menu, from the beginning until the player has seen the result. If the
/// player has never seen the banner before the end, it doesn't appear.
class TournamentBanner final : public engine::Tracked {
public:
    TournamentBanner(TournamentsFacade& tournaments, std::function<void()> open);

private:
    /// Each tournament has its own banner, in its own colors.
    struct Visit {
        Visit(std::string id, banners::BannerData data) : Id(std::move(id)), Banner(std::move(data)) {}
        std::string Id;
        bool WasOn = false;   // in this run the banner was there before the tournament's end
        int ReportedIn = -1;  // the latest session in which the player has seen the banner
        banners::Banner Banner;
        services::Feature Game;  // what this object adds to the game; last, so that it is removed first
    };

    void Follow();
    bool WasShown() const;
    void ReportSeen();
    void Begin(const StandingsState& standings);
    void Fill(banners::BannerFrame& frame);

    TournamentsFacade& _tournaments;
    std::function<void()> _open;
    std::optional<Visit> _visit;
};

}  // namespace tournaments
