#pragma once

#include "engine/draw/Image.h"
#include "events/map/layout/MapLayout.h"
#include "events/map/view/MapLevel.h"

#include <memory>
#include <vector>

namespace events::map {

/// A piece of road with its levels, and with hills and things beside it.
class MapPieceRow final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows this piece of road. The same object may have shown another piece before.
    void Show(const MapRow& row, const MapState& state, const MapLook& look);
    /// The lantern of this level, or none if the level is on another piece.
    MapLevel* Find(std::uint32_t level) const;
    const std::vector<engine::Ref<MapLevel>>& Levels() const { return _levels; }

private:
    void ShowRoad(const MapPiece& piece);
    void ShowHills(const MapRow& row, const MapLook& look);
    void ShowThings(const MapRow& row);
    void ShowStones(const MapRow& row, float path);
    void ShowLevels(const MapRow& row, float path, const MapState& state, const MapLook& look);

    engine::Ref<engine::Image> _upperHill, _lowerHill, _road;
    engine::Ref<engine::Node> _garden, _lanterns;
    std::shared_ptr<const engine::Template> _thing, _stone, _level;
    // Things, stones and levels that this piece of road doesn't need are hidden.
    std::vector<engine::Ref<engine::Image>> _things, _stones;
    std::vector<engine::Ref<MapLevel>> _levels;
    engine::Ref<engine::Node> _ownRoad;  // the event's own form of this piece, made from `_ownRoadFrom`
    std::shared_ptr<const engine::Template> _ownRoadFrom;
};

/// The meadow at the map's lower end, or the gate at the upper one.
class MapEdgeRow final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const MapLook::Picture& picture, bool isDrawn);

private:
    engine::Ref<engine::Image> _picture;
    engine::Ref<engine::Node> _all;
};

}  // namespace events::map
