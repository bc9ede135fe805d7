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

/// What the banner draws: the tournament's picture, or the player's place among their neighbours.
class BannerArt final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    enum class Look {
        Picture,
        PictureAboveTitle,  // smaller
        Place,
    };
    void Show(const StandingsState& standings, Look look);

private:
    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _places;
    engine::Ref<engine::Node> _above, _below;  // the neighbours; there may be none
    engine::Ref<core::LocalizedSdfTextField> _placeAbove, _placeBelow;
    engine::Ref<PlaceBadge> _place;
    engine::Ref<RiseMark> _rise;
    engine::Ref<engine::Node> _news;
};

/// The tournament in the menu's carousel, from its begin until the player has seen how it ended. Who had
/// never seen it while it was on isn't told of its end there.
class TournamentBanner final : public engine::Tracked {
public:
    TournamentBanner(TournamentsFacade& tournaments, std::function<void()> open);

private:
    /// Each tournament has a banner of its own, in its own colors.
    struct Visit {
        Visit(std::string id, banners::BannerData data) : Id(std::move(id)), Banner(std::move(data)) {}
        std::string Id;
        int ReportedIn = -1;  // the latest session in which the player has seen it
        banners::Banner Banner;
        services::Feature Game;  // the last member: it ends before what it hands over
    };

    void Follow();
    bool WasShown() const;
    void ReportSeen();
    void Begin(const StandingsState& standings);
    void Fill(banners::BannerFrame& frame) const;

    TournamentsFacade& _tournaments;
    std::function<void()> _open;
    std::optional<Visit> _visit;
};

}  // namespace tournaments
