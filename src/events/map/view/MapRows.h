#pragma once

#include "engine/draw/Image.h"
#include "events/map/layout/MapLayout.h"
#include "events/map/view/MapLevel.h"

#include <memory>
#include <vector>

namespace events::map {

/// A piece of road, with hills and things around it and levels on it.
class MapPieceRow final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// It served other pieces before.
    void Show(const MapRow& row, const MapState& state, const MapLook& look);
    /// None: it stands on another piece.
    MapLevel* Find(std::uint32_t level) const;
    const std::vector<engine::Ref<MapLevel>>& Levels() const { return _levels; }

private:
    void ShowHills(const MapRow& row, const MapLook& look);
    void ShowThings(const MapRow& row);
    void ShowStones(const MapRow& row, float path);
    void ShowLevels(const MapRow& row, float path, const MapState& state, const MapLook& look);

    engine::Ref<engine::Image> _upperHill, _lowerHill, _road;
    engine::Ref<engine::Node> _garden, _lanterns;
    std::shared_ptr<const engine::Template> _thing, _stone, _level;
    // The last ones sleep when there are fewer.
    std::vector<engine::Ref<engine::Image>> _things, _stones;
    std::vector<engine::Ref<MapLevel>> _levels;
};

/// The map's lower edge, or what stands at the road's end.
class MapEdgeRow final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const MapLook::Picture& picture, bool isDrawn);
    /// The player has come here.
    void Greet();

private:
    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _all;
    engine::Ref<engine::Particles> _sparks;  // only at the road's end
};

}  // namespace events::map
