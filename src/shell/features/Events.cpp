#include "events/core/api/EventsController.h"
#include "events/core/ui/EventScreens.h"
#include "events/map/MapEvent.h"
#include "events/postcard/PostcardEvent.h"
#include "events/preparation/PreparationEvent.h"
#include "shell/features/Features.h"

namespace shell {

void JoinEvents(core::ContextBase& game) {
    const auto settings = SettingsOf<events::EventsSettings>("events");
    std::vector<std::unique_ptr<events::EventType>> kinds;
    kinds.push_back(std::make_unique<events::preparation::PreparationEvent>());
    kinds.push_back(std::make_unique<events::postcard::PostcardEvent>());
    kinds.push_back(std::make_unique<events::map::MapEvent>());
    game.Bind(std::make_unique<events::EventsController>(
        events::EventsSetup{.Settings = settings, .Kinds = std::move(kinds)}));
    if (settings) game.Bind(std::make_unique<events::EventScreens>());
}

}  // namespace shell
