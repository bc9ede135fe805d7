#include "events/map/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/map/MapEvent.h"
#include "events/map/MapRecords.h"
#include "events/map/MapScreen.h"
#include "events/map/layout/MapLook.h"
#include "events/map/view/MapBridge.h"
#include "events/map/view/MapLevel.h"
#include "events/map/view/MapRoad.h"
#include "events/map/view/MapRows.h"

namespace events::map {

void RegisterTypes() {
    engine::Types().Add<MapBridge, MapEdgeRow, MapLevel, MapLook, MapPieceRow, MapRoad, MapScreen>();
    engine::Types().AllowInPackages<MapLook>();
    engine::Types().AllowInPackages({"events/map/screen",
        "events/map/bridge",
        "events/map/cloud",
        "events/map/gate",
        "events/map/hill",
        "events/map/level",
        "events/map/meadow",
        "events/map/piece",
        "events/map/sparks",
        "events/map/stone",
        "events/map/thing"});
    core::KnownRecords()
        .Add<CommonEventsData<MapSimpleEventMetaData>,
            FinishedEventsData<MapSimpleEventMetaData>,
            MapSimpleEventData>();
    gameplay::AddMode(Mode);
}

}  // namespace events::map
