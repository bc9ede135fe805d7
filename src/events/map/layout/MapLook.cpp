#include "events/map/layout/MapLook.h"

#include "engine/assets/Assets.h"

#include <algorithm>

namespace events::map {

void MapPlace::Fields(engine::Visitor& visit) {
    VISIT(At, Anchor);
}

void MapThing::Fields(engine::Visitor& visit) {
    VISIT(From, Side, At, Phone, Tablet, TabletLandscape);
}

void MapPiece::Fields(engine::Visitor& visit) {
    VISIT(Height, Levels, RemoveIndexesOrder, Things, Road, NodeTemplate);
}

void MapThings::Fields(engine::Visitor& visit) {
    VISIT(Name, Pictures);
}

void MapLook::Fields(engine::Visitor& visit) {
    VISIT(Background,
        SingleBack,
        SingleBackApplication,
        PathMinIndent,
        PathMaxWidth,
        BeforeStart,
        Meadow,
        StartNode,
        MiddleNode,
        FinishNodes,
        AfterFinish,
        Gate,
        Things,
        Terrace,
        LevelLocked,
        LevelNext,
        LevelWon,
        LevelNotPurchasedEnough,
        LevelNotPurchasedNotEnough,
        LevelNotPurchasedEnoughColor,
        LevelNotPurchasedNotEnoughColor,
        MedalsBadgeIcons,
        BridgeHeight,
        BridgeVerticalOffset,
        Bridge,
        CloudLeft,
        CloudRight,
        LockArc,
        LockBody);
}

std::string MapLook::Faults() const {
    const auto isPiece = [](const MapPiece& piece) { return piece.Height > 0 && !piece.Levels.empty(); };
    const std::string fault = " needs a height and a place for a level";
    if (!isPiece(StartNode)) return "startNode" + fault;
    if (!isPiece(MiddleNode)) return "middleNode" + fault;
    if (FinishNodes.empty()) return "finishNodes needs a piece of road";
    if (!std::ranges::all_of(FinishNodes, isPiece)) return "finishNodes" + fault;
    if (BeforeStart < 0 || AfterFinish < 0 || BridgeHeight < 0)
        return "beforeStart, afterFinish and bridgeHeight aren't negative";
    return {};
}

}  // namespace events::map
