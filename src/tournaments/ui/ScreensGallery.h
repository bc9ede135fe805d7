#pragma once

#include "engine/scene/Template.h"
#include "tournaments/TournamentsSettings.h"
#include "tournaments/state/StandingsState.h"

#include <memory>

namespace tournaments {

/// In `./play --open features_gallery`, without the game: banner, card and standings on made-up records. Its
/// button shows them, and takes them away.
class ScreensGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    void Toggle();

    engine::Ref<engine::Node> _buttons;
    std::shared_ptr<const engine::Template> _button, _page;
    engine::Ref<engine::Node> _shown;
    const TournamentsSettings _settings;
};

}  // namespace tournaments
