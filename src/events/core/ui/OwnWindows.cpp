#include "events/core/ui/OwnWindows.h"

#include "engine/base/Services.h"
#include "events/core/packages/EventPackages.h"
#include "ui/windows/UiSceneSettings.h"

#include <utility>

namespace events {

namespace {

struct Present {
    std::shared_ptr<const ui::UiSceneSettings> Windows;  // none: nobody has own ones now
};

class OfTheEvent final : public ui::UiSceneSettings {
public:
    const ui::WindowTemplate* Find(const engine::ComponentClass& type,
        bool isTablet,
        ui::QuellScreenOrientation orientation) const override {
        const auto& own = engine::Service<Present>().Windows;
        return own ? own->Find(type, isTablet, orientation) : nullptr;
    }
};

}  // namespace

OwnWindows::OwnWindows(const EventContent& event)
    : _before(std::exchange(engine::Service<Present>().Windows, event.Get<ui::UiSceneSettings>("windows"))) {}

OwnWindows::~OwnWindows() {
    engine::Service<Present>().Windows = std::move(_before);
}

std::shared_ptr<const ui::UiSceneSettings> OwnWindows::Settings() {
    return std::make_shared<OfTheEvent>();
}

}  // namespace events
