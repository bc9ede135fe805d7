#include "banners/WidgetId.h"

#include "engine/base/Format.h"

namespace banners {

void QuellWidgetId::Fields(engine::Visitor& visit) {
    VISIT(SystemId, SubsystemId, ItemId);
}

std::string StringLogValue(const QuellWidgetId& id) {
    return engine::Format("[{0}.{1}.{2}]", id.SystemId, id.SubsystemId, id.ItemId);
}

}  // namespace banners
