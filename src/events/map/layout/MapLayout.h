#pragma once

#include "events/map/layout/MapLook.h"

#include <cstdint>
#include <vector>

namespace events::map {

/// The kinds of rows on the map. The map's list of templates for rows has the same order.
enum class MapRowKind { BeforeStart, Piece, Bridge, AfterFinish };

/// A part of the map, as wide as the screen. Each row is above the row before it.
struct MapRow {
    struct Thing {
        const MapThing* Place;
        MapLook::Picture Picture;
    };
    MapRowKind Kind;
    float Bottom = 0, Height = 0;  // units from the lower end of the map
    std::uint32_t Stage = 0;       // of a piece of road; of a bridge, the stage below it

    // ---- Only for pieces of road
    const MapPiece* Piece = nullptr;
    int Number = 0;                // the number of this piece, counted from the start of the map
    std::uint32_t FirstLevel = 0;  // the first level of this piece, counted from the start of the map
    std::vector<MapPlace> Levels;
    std::vector<MapPlace> Stones;  // places without a level, where only stones show the road
    std::vector<Thing> Things;
};

/// The places of everything on the map. The MapLook must outlive this layout, which points into it.
struct MapLayout {
    std::vector<MapRow> Rows;  // from bottom to top
    float Height = 0;

    /// Places everything on the map. Throws if there is no level, or if the look has no place for one.
    static MapLayout Build(const MapLook& look, const std::vector<std::uint32_t>& levelsByStages);

    int RowOfLevel(std::uint32_t level) const;
    /// The row of the bridge above this stage; -1: it is the last stage.
    int BridgeAbove(std::uint32_t stage) const;
    float HeightOfLevel(std::uint32_t level) const;
    /// The height at which this stage begins and the stage below it ends.
    float BeginOf(std::uint32_t stage, const MapLook& look) const;

    /// How far the map must be scrolled to show this level in the middle of a view of this height. The view
    /// shows as little of other stages as possible. A map that is lower than the view doesn't scroll.
    float ScrollTo(std::uint32_t level, const MapLook& look, float view) const;
    float Clamp(float scroll, float view) const;
};

/// The distance of a level's place from the middle of the path. Negative: the place is on the left.
float PlaceX(const MapPlace& place, float pathWidth);

}  // namespace events::map
