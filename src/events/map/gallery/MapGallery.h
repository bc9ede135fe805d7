#pragma once

#include "core/container/ProjectContext.h"
#include "events/map/MapScreen.h"
#include "ui/windows/WindowsManager.h"

#include <map>
#include <string>

namespace events::map {

/// An event's colors as its author writes them.
struct EventColors {
    struct Pair {
        static void Fields(Pair& self, engine::Visitor& visit);
        std::string Key;
        engine::Color Day, Evening;
    };
    static void Fields(EventColors& self, engine::Visitor& visit);

    std::vector<Pair> Colors;
};

/// The map on made-up progress, without a server. Each tap on Play wins a level:
///   ./play --assets content/events/lantern_road --open map_gallery
class MapGallery final : public engine::Component {
public:
    static void Fields(MapGallery& self, engine::Visitor& visit);

    void OnStart() override;

private:
    void Open(MapNews news);
    void Win();

    engine::Ref<ui::WindowsManager> _windows;
    MapState _state;
    std::shared_ptr<const core::FeatureContent> _content;
};

}  // namespace events::map
