#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"

#include <memory>
#include <string>
#include <vector>

namespace events::map {

/// What lies behind the road.
enum class MapType {
    WithBackObjects,       // air, hills and things along the road
    WithBackImage,         // one picture, which stays where it is
    WithBackApplications,  // a scene of the event's own, which may move
};
engine::InCamelCase Names(MapType);

/// From where a level's place is measured. The path is narrower on small phones.
enum class MapLevelAnchor { Left, Middle, Right };
engine::InCamelCase Names(MapLevelAnchor);

struct MapPlace {
    void Fields(engine::Visitor& visit);

    engine::Vec2 At;  // from the anchor and the lower edge of the piece
    MapLevelAnchor Anchor = MapLevelAnchor::Middle;
};

enum class MapSide { Left, Right };
engine::InCamelCase Names(MapSide);

/// Room for a thing beside the road: the next one of a row of pictures.
struct MapThing {
    void Fields(engine::Visitor& visit);

    std::string From;  // the name of the row
    MapSide Side = MapSide::Left;
    float At = 0;  // of its lower edge, from that of the piece
    /// From the road's middle to its outer edge. 0: it isn't there on such a screen.
    float Phone = 0, Tablet = 0, TabletLandscape = 0;
};

/// A piece of road with places for levels, from below. Pieces stand on each other.
struct MapPiece {
    void Fields(engine::Visitor& visit);

    float Height = 0;
    std::vector<MapPlace> Levels;
    std::vector<int> RemoveIndexesOrder;  // places that stay empty first when there are fewer levels
    std::vector<MapThing> Things;
    std::shared_ptr<const engine::Sprite> Road;
};

struct MapThings {
    void Fields(engine::Visitor& visit);

    std::string Name;
    std::vector<std::shared_ptr<const engine::Sprite>> Pictures;  // taken in turn, all the way up
};

/// How an event draws its map: what its package says in `screen.xml`. Colors are theme keys that begin with
/// `um_ev_map_simple_`.
struct MapLook {
    using Picture = std::shared_ptr<const engine::Sprite>;
    void Fields(engine::Visitor& visit);
    /// Why no road can be built of it: the field, and what is wrong there. Empty: one can.
    std::string Faults() const;

    MapType Background = MapType::WithBackObjects;
    Picture SingleBack;                                             // of WithBackImage
    std::shared_ptr<const engine::Template> SingleBackApplication;  // of WithBackApplications

    float PathMinIndent = 16, PathMaxWidth = 324;  // between these the places hang

    // ---- The road, from below
    float BeforeStart = 0;  // height of the map's lower edge
    Picture Meadow;         // stands there, repeated sideways
    MapPiece StartNode, MiddleNode;
    std::vector<MapPiece> FinishNodes;  // of a stage; one has as many places as the middle one
    float AfterFinish = 0;
    Picture Gate;  // stands there
    std::vector<MapThings> Things;
    Picture Terrace;  // a hill, repeated sideways

    // ---- Levels
    Picture LevelLocked, LevelNext, LevelWon;
    std::vector<Picture> MedalsBadgeIcons;  // beside the levels that give an award, until they are won

    // ---- Between two stages
    float BridgeHeight = 300;
    /// So far below its top ends the stage below it.
    float BridgeVerticalOffset = 30;
    Picture Bridge, CloudLeft, CloudRight, LockArc, LockBody;
};

}  // namespace events::map
