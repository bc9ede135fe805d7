#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"

#include <memory>
#include <string>
#include <vector>

namespace events::map {

/// The background of the road.
enum class MapType {
    WithBackObjects,       // air, hills and things along the road
    WithBackImage,         // one picture that doesn't scroll
    WithBackApplications,  // the event's own scene, which may be animated
};
engine::InCamelCase Names(MapType);

/// The part of the path from which a level's place is measured. The path is narrower on small phones.
enum class MapLevelAnchor { Left, Middle, Right };
engine::InCamelCase Names(MapLevelAnchor);

struct MapPlace {
    void Fields(engine::Visitor& visit);

    engine::Vec2 At;  // the place's distance from the anchor, and from the lower edge of the piece of road
    MapLevelAnchor Anchor = MapLevelAnchor::Middle;
};

enum class MapSide { Left, Right };
engine::InCamelCase Names(MapSide);

/// A place for a thing beside the road. It shows the next picture of a list.
struct MapThing {
    void Fields(engine::Visitor& visit);

    std::string From;  // the name of the list, see MapThings
    MapSide Side = MapSide::Left;
    float At = 0;  // the distance from the lower edge of the piece of road to the lower edge of the thing
    /// The distance from the road's middle to the outer edge of the thing. 0: the thing is hidden on these
    /// devices.
    float Phone = 0, Tablet = 0, TabletLandscape = 0;
};

/// A piece of road with places for levels, from bottom to top. Each piece is on top of the one before it.
struct MapPiece {
    void Fields(engine::Visitor& visit);

    float Height = 0;
    std::vector<MapPlace> Levels;
    // The indexes of places that stay empty, in this order, if this piece has more places than levels.
    std::vector<int> RemoveIndexesOrder;
    std::vector<MapThing> Things;
    std::shared_ptr<const engine::Sprite> Road;
    // The event's own form of the road here, in place of the picture or below it. Its parts may move.
    std::shared_ptr<const engine::Template> NodeTemplate;
};

struct MapThings {
    void Fields(engine::Visitor& visit);

    std::string Name;
    // The pictures of things beside the road. They are used one after another, from the bottom of the map to
    // the top.
    std::vector<std::shared_ptr<const engine::Sprite>> Pictures;
};

/// The look of an event's map, from its package's `screen.xml`. Its colors are theme keys that begin with
/// `um_ev_map_simple_`.
struct MapLook {
    using Picture = std::shared_ptr<const engine::Sprite>;
    void Fields(engine::Visitor& visit);
    /// What is wrong with this look, with the field's name. Empty: a road can be built.
    std::string Faults() const;

    MapType Background = MapType::WithBackObjects;
    Picture SingleBack;                                             // only for WithBackImage
    std::shared_ptr<const engine::Template> SingleBackApplication;  // only for WithBackApplications

    // The path's smallest distance from the screen's edge, and its largest width.
    float PathMinIndent = 16, PathMaxWidth = 324;

    // ---- The road, from bottom to top
    float BeforeStart = 0;  // height of the meadow's row at the map's lower end
    Picture Meadow;         // at the map's lower edge, repeated to both sides
    MapPiece StartNode, MiddleNode;
    // The last pieces of road of a stage, for different numbers of levels. One of them must have as many
    // places as the middle piece.
    std::vector<MapPiece> FinishNodes;
    float AfterFinish = 0;
    Picture Gate;  // the gate above the last level
    std::vector<MapThings> Things;
    Picture Terrace;  // the picture of a hill, repeated to both sides

    // ---- Levels
    Picture LevelLocked, LevelNext, LevelWon;
    // Levels that must be bought first. None: the pictures of the next and of a locked level.
    Picture LevelNotPurchasedEnough, LevelNotPurchasedNotEnough;
    // The colors of these pictures. A colored drawing needs "white", or it gets darker.
    engine::ColorKey LevelNotPurchasedEnoughColor = "um_ev_map_simple_level_next"_color,
                     LevelNotPurchasedNotEnoughColor = "um_ev_map_simple_level_locked"_color;
    std::vector<Picture> MedalsBadgeIcons;  // pictures beside levels with an award, until these are won

    // ---- Between two stages
    float BridgeHeight = 300;
    /// The distance from the bridge's top down to the end of the stage below it.
    float BridgeVerticalOffset = 30;
    Picture Bridge, CloudLeft, CloudRight, LockArc, LockBody;
};

}  // namespace events::map
