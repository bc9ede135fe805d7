#include "events/core/api/EventsController.h"
#include "events/core/ui/EventScreens.h"
#include "events/map/MapEvent.h"
#include "events/postcard/PostcardEvent.h"
#include "events/preparation/PreparationEvent.h"
#include "shell/features/Features.h"

namespace shell {

void JoinEvents(core::ContextBase& game) {
    const auto settings = SettingsOf<events::EventsSettings>("events");
    game.Bind(std::make_unique<events::EventsController>(events::EventsSetup{.Settings = settings,
        .Kinds = {&events::preparation::PreparationInfo(),
            &events::postcard::PostcardInfo(),
            &events::map::MapInfo()}}));
    if (settings) game.Bind(std::make_unique<events::EventScreens>());
}

}  // namespace shell
