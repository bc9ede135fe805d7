#include "core/serializer/Records.h"

#include "engine/base/Log.h"

namespace core {

void ReportRecordFault(const std::string& reason) {
    engine::Log().Warning("[QuellSerializer] Exception: " + reason);
}

}  // namespace core
