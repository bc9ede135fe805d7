#pragma once

#include "core/container/ContextBase.h"
#include "engine/scene/Template.h"
#include "tournaments/TournamentsFacade.h"

#include <cstddef>
#include <memory>

namespace tournaments {

/// For `./play --open ID`: its screens, and each popup on made-up records in the tournament's colors.
void AddSamples(services::Feature& game, TournamentsFacade& tournaments);

/// The same in `./play --open features_gallery`, without the game: each tap on its button shows the next one.
class TournamentsGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;
    void OnDestroy() override;

private:
    void ShowNext();

    engine::Ref<engine::Node> _buttons;
    std::shared_ptr<const engine::Template> _button;

    core::ContextBase _services;
    TournamentsFacade _tournaments{{std::make_shared<TournamentsSettings>()}};
    std::size_t _next = 0;
};

}  // namespace tournaments
