#pragma once

#include "events/map/MapScreen.h"
#include "gallery/events/SampleEvent.h"
#include "ui/windows/WindowsManager.h"

#include <optional>

namespace gallery {

/// The map on made-up progress, without a server. Each tap on Play wins a level:
///   ./play --open map_gallery
///   ./play --open map_gallery --assets assets/gallery/priced    the next level must be bought first
class MapGallery final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    std::uint32_t Stages() const { return static_cast<std::uint32_t>(_state.LevelsByStages.size()); }
    events::EventFace Face() const;
    void Open(events::map::MapNews news);
    void Restart();
    void Win();

    engine::Ref<ui::WindowsManager> _windows;
    events::map::MapState _state;
    std::optional<SampleEvent> _event;
};

}  // namespace gallery
