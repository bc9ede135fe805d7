#pragma once

#include "events/map/layout/MapLook.h"

#include <cstdint>
#include <vector>

namespace events::map {

/// In the order of the templates that show them.
enum class MapRowKind { BeforeStart, Piece, Bridge, AfterFinish };

/// A band of the map from edge to edge. Rows stand on each other.
struct MapRow {
    struct Thing {
        const MapThing* Place;
        MapLook::Picture Picture;
    };
    MapRowKind Kind;
    float Bottom = 0, Height = 0;  // units; the map begins at 0
    std::uint32_t Stage = 0;       // of a bridge: the one below it

    // ---- Of pieces
    const MapPiece* Piece = nullptr;
    int Number = 0;                // over the whole map
    std::uint32_t FirstLevel = 0;  // over the whole map
    std::vector<MapPlace> Levels;
    std::vector<MapPlace> Stones;  // places without a level, where the road goes on
    std::vector<Thing> Things;
};

/// Where everything on the map lies. The look outlives it.
struct MapLayout {
    std::vector<MapRow> Rows;  // from below
    float Height = 0;

    /// Throws when there is no level, or the look has no room for one.
    static MapLayout Build(const MapLook& look, const std::vector<std::uint32_t>& levelsByStages);

    int RowOfLevel(std::uint32_t level) const;
    /// The bridge above that stage; -1: it is the last one.
    int BridgeAbove(std::uint32_t stage) const;
    float HeightOfLevel(std::uint32_t level) const;
    /// Where a stage begins and the one below it ends.
    float BeginOf(std::uint32_t stage, const MapLook& look) const;

    /// How far a view of that height is scrolled up to have the level before the player's eyes, as far as its
    /// stage reaches. A map lower than the view stands still.
    float ScrollTo(std::uint32_t level, const MapLook& look, float view) const;
    float Clamp(float scroll, float view) const;
};

/// From the middle of a path to the place.
float PlaceX(const MapPlace& place, float pathWidth);

}  // namespace events::map
