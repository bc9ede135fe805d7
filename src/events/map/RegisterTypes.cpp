#include "events/map/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/map/MapEvent.h"
#include "events/map/MapRecords.h"
#include "events/map/gallery/MapGallery.h"

namespace events::map {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<MapBridge>("MapBridge");
    types.Add<MapEdgeRow>("MapEdgeRow");
    types.Add<MapGallery>("MapGallery");
    types.Add<MapLevel>("MapLevel");
    types.Add<MapLook>("MapLook");
    types.Add<MapPieceRow>("MapPieceRow");
    types.Add<MapRoad>("MapRoad");
    types.Add<MapScreen>("MapScreen");
    auto& records = core::KnownRecords();
    records.Add<CommonEventsData<MapSimpleEventMetaData>>();
    records.Add<FinishedEventsData<MapSimpleEventMetaData>>();
    records.Add<MapSimpleEventData>();
    KindSamples().push_back({&MapInfo(), "lantern_road"});
}

}  // namespace events::map
