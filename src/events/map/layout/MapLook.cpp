#include "events/map/layout/MapLook.h"

#include "engine/assets/Assets.h"

#include <algorithm>

namespace events::map {

void MapPlace::Fields(MapPlace& self, engine::Visitor& visit) {
    visit("at", self.At);
    visit("anchor", self.Anchor);
}

void MapThing::Fields(MapThing& self, engine::Visitor& visit) {
    visit("from", self.From);
    visit("side", self.Side);
    visit("at", self.At);
    visit("phone", self.Phone);
    visit("tablet", self.Tablet);
    visit("tabletLandscape", self.TabletLandscape);
}

void MapPiece::Fields(MapPiece& self, engine::Visitor& visit) {
    visit("height", self.Height);
    visit("levels", self.Levels);
    visit("removeIndexesOrder", self.RemoveIndexesOrder);
    visit("things", self.Things);
    visit("road", self.Road);
}

void MapThings::Fields(MapThings& self, engine::Visitor& visit) {
    visit("name", self.Name);
    visit("pictures", self.Pictures);
}

void MapLook::Fields(MapLook& self, engine::Visitor& visit) {
    visit("background", self.Background);
    visit("singleBack", self.SingleBack);
    visit("singleBackApplication", self.SingleBackApplication);
    visit("pathMinIndent", self.PathMinIndent);
    visit("pathMaxWidth", self.PathMaxWidth);
    visit("beforeStart", self.BeforeStart);
    visit("meadow", self.Meadow);
    visit("startNode", self.StartNode);
    visit("middleNode", self.MiddleNode);
    visit("finishNodes", self.FinishNodes);
    visit("afterFinish", self.AfterFinish);
    visit("gate", self.Gate);
    visit("things", self.Things);
    visit("terrace", self.Terrace);
    visit("levelLocked", self.LevelLocked);
    visit("levelNext", self.LevelNext);
    visit("levelWon", self.LevelWon);
    visit("medalsBadgeIcons", self.MedalsBadgeIcons);
    visit("bridgeHeight", self.BridgeHeight);
    visit("bridgeVerticalOffset", self.BridgeVerticalOffset);
    visit("bridge", self.Bridge);
    visit("cloudLeft", self.CloudLeft);
    visit("cloudRight", self.CloudRight);
    visit("lockArc", self.LockArc);
    visit("lockBody", self.LockBody);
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
