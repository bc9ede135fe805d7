#include "shell/startup/Start.h"

#include "core/RegisterTypes.h"
#include "engine/scene/Scenes.h"
#include "gameplay/RegisterTypes.h"
#include "platform/RegisterTypes.h"
#include "ui/RegisterTypes.h"

namespace shell {

void RegisterTypes() {
    core::RegisterTypes();
    platform::RegisterTypes();
    ui::RegisterTypes();
    gameplay::RegisterTypes();
}

void StartGame(const StartOptions& options) {
    RegisterTypes();
    platform::StartPlatform();
    if (options.Open.ends_with("_gallery")) {
        engine::Scenes().Load("gallery/" + options.Open);
        return;
    }
    engine::Scenes().Load("scenes/bootstrap");
}

}  // namespace shell
