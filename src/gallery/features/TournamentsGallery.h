#pragma once

#include "engine/scene/Template.h"
#include "gallery/ui/GalleryParts.h"
#include "tournaments/TournamentsFacade.h"

#include <cstddef>
#include <memory>

namespace gallery {

/// Tournaments in `./play --open features_gallery`, on made-up records. One button shows banner, card and
/// standings, until a tap on the banner. The other shows the next popup at each tap.
class TournamentsGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    void ShowNextPopup();
    void ShowPage();

    engine::Ref<GalleryButtons> _buttons;
    std::shared_ptr<const engine::Template> _page;

    const std::shared_ptr<const tournaments::TournamentsSettings> _settings =
        std::make_shared<tournaments::TournamentsSettings>();
    tournaments::TournamentsFacade _tournaments{{_settings}};
    std::size_t _nextPopup = 0;
};

}  // namespace gallery
